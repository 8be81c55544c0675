/*
 * Picks the language of a page or e-mail and looks up its wording there. The table holds one row
 * for each phrase, in the order English, French, Japanese, and is turned into lookups once, when
 * the module loads. A caller passes a locale or a browser's language header to pageLanguage() and
 * gets an object that stays with that one language. The English wording is both the key of a
 * lookup and what is shown when the lookup yields nothing.
 */
import { ownLanguage } from '../assistant/languages/language.ts';
import type { Phrase } from '../assistant/languages/phrases.ts';
import { createTranslation } from '../assistant/languages/translate.ts';

/**
 * The pages that the browser shows, and e-mails. Who can't read those on which they sign in or let Vesk read an app
 * would allow anything.
 */
const phrases: readonly Phrase[] = [
  ['Sign in to {name}', 'Se connecter à {name}', '{name} にサインイン'],
  [
    'Choose someone from {team}',
    'Choisissez une personne de {team}',
    '{team} のユーザーを選択してください',
  ],
  [
    '{name} will see and change what this person can: messages, files, events and settings.',
    '{name} verra et modifiera ce que cette personne peut voir et modifier : messages, fichiers, événements et paramètres.',
    '{name} は、このユーザーと同じ範囲でメッセージ、ファイル、予定、設定を閲覧し、変更します。',
  ],
  ['Allow', 'Autoriser', '許可'],
  ["Don't allow", 'Ne pas autoriser', '許可しない'],
  ['Back to {name}', 'Retour à {name}', '{name} に戻ります'],
  [
    "You can close this page. If {name} didn't open, {link}.",
    'Vous pouvez fermer cette page. Si {name} ne s’est pas ouvert, {link}.',
    'このページは閉じてかまいません。{name} が開かない場合は、{link}。',
  ],
  ['try again', 'réessayez', 'もう一度お試しください'],
  ['Connect {apps}', 'Connecter {apps}', '{apps} を接続'],
  ['Vesk wants to read {apps}', 'Vesk veut lire {apps}', 'Vesk が {apps} の読み取りを求めています'],
  [
    'It will find what {email} can see there.',
    'Il y trouvera ce que {email} peut voir.',
    '{email} が閲覧できる内容を検索できるようになります。',
  ],
  [
    '{apps} needs an administrator',
    'Un administrateur est nécessaire pour {apps}',
    '{apps} には管理者の許可が必要です',
  ],
  [
    'Ask an administrator of your team to allow Vesk there. Then connect it again.',
    'Demandez à un administrateur de votre équipe d’y autoriser Vesk. Connectez ensuite l’application de nouveau.',
    'チームの管理者に Vesk の許可を依頼してから、もう一度接続してください。',
  ],
  ['{apps} are connected', 'Applications connectées : {apps}', '{apps} を接続しました'],
  [
    'You can close this page and go on in Vesk.',
    'Vous pouvez fermer cette page et continuer dans Vesk.',
    'このページを閉じて、Vesk で続けてください。',
  ],
  ['Nothing was connected', 'Rien n’a été connecté', '接続しませんでした'],
  [
    'You can connect {apps} from Vesk at any time.',
    'Vous pouvez connecter {apps} à partir de Vesk en tout temps.',
    '{apps} は、いつでも Vesk から接続できます。',
  ],
  ['Open Vesk', 'Ouvrir Vesk', 'Vesk を開く'],

  // Where copied links lead
  ['A stack', 'Une pile', 'スタック'],
  [
    'This stack doesn’t exist, or not any more.',
    'Cette pile n’existe pas, ou n’existe plus.',
    'このスタックは存在しないか、削除されました。',
  ],
  [
    'This is a stack. Open it in Vesk to see its links.',
    'Ceci est une pile. Ouvrez-la dans Vesk pour en voir les liens.',
    'これはスタックです。リンクを見るには Vesk で開いてください。',
  ],
  ['An agent', 'Un agent', 'エージェント'],
  [
    'Vesk has it under “Agents”, if it is shared with you.',
    'S’il est partagé avec vous, il se trouve dans Vesk sous « Agents ».',
    '共有されている場合は、Vesk の「エージェント」にあります。',
  ],
  ['A shared chat', 'Un clavardage partagé', '共有されたチャット'],
  [
    'Who from {team} would like to read it?',
    'Qui, chez {team}, souhaite le lire ?',
    '{team} のどなたが読みますか？',
  ],
  ['Read', 'Lire', '読む'],
  [
    'This chat isn’t shared with {name}, or not any more.',
    'Ce clavardage n’est pas partagé avec {name}, ou ne l’est plus.',
    'このチャットは {name} さんと共有されていないか、共有が終了しました。',
  ],

  // E-mails
  ['E-mails', 'Courriels', 'メール'],
  ['Nothing has been sent.', 'Rien n’a été envoyé.', '送信されたメールはありません。'],
  ['To {email}', 'À {email}', '宛先：{email}'],
  ['Pick up where you left off', 'Reprenez où vous en étiez', '続きを始めましょう'],
  [
    'Open this link on your computer to go on with Vesk there.',
    'Ouvrez ce lien sur votre ordinateur pour y continuer avec Vesk.',
    'パソコンでこのリンクを開くと、そこで Vesk を続けられます。',
  ],
  [
    '{name} shares the agent “{title}” with you',
    '{name} partage l’agent « {title} » avec vous',
    '{name} さんがエージェント「{title}」を共有しました',
  ],
  [
    'It is among your agents now.',
    'Il se trouve maintenant parmi vos agents.',
    'エージェントの一覧に追加されました。',
  ],
  ['Open the agent', 'Ouvrir l’agent', 'エージェントを開く'],
  [
    '{name} shares “{title}” with you',
    '{name} partage « {title} » avec vous',
    '{name} さんが「{title}」を共有しました',
  ],
  [
    'It is among your stacks now.',
    'Elle se trouve maintenant parmi vos piles.',
    'スタックの一覧に追加されました。',
  ],
  ['Open the stack', 'Ouvrir la pile', 'スタックを開く'],
  [
    '{name} would like to see “{title}”',
    '{name} aimerait voir « {title} »',
    '{name} さんが「{title}」の閲覧を希望しています',
  ],
  [
    'Share it with {email} if they may.',
    'Partagez-la avec {email} si vous êtes d’accord.',
    '問題なければ {email} と共有してください。',
  ],
];

/**
 * Built once and shared by every PageLanguage, as the phrases don't change while the program runs.
 * It is indexed by language first, and the function found there takes the English text.
 */
const { fromEnglish } = createTranslation(phrases);

/**
 * Both members come from one choice of language, so the language that a page declares fits the
 * words on it. A phrase without a translation is the exception: it stays English under the chosen
 * code.
 */
export interface PageLanguage {
  /** For the page's root element. */
  code: string;
  /**
   * The text has to agree with the English column of the table. If a wording is changed in only
   * one of the two places, nothing throws, but French and Japanese readers can get the English
   * sentence.
   */
  say(english: string): string;
}

/** @param languages the locale of a user, or what their browser asks for: "ja,en;q=0.9". */
export function pageLanguage(languages: string): PageLanguage {
  // Only the first entry counts, and weights are cut off unread: "ja,en;q=0.9" splits into "ja",
  // "en" and "q=0.9", and "ja" is looked up. "en;q=0.5,fr" therefore asks for "en", although
  // French weighs more there. An empty string splits into one empty entry.
  const language = ownLanguage(languages.split(/[,;]/)[0] ?? '');
  return {
    code: language ?? 'en',
    // Without a language of its own the first operand is already falsy, so the lookup is skipped
    // and the English text is returned. An empty translation falls through to English too, because
    // of || instead of ??.
    say: (english) => (language && fromEnglish[language](english)) || english,
  };
}
