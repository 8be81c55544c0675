import { ownLanguage } from '../assistant/languages/language.ts';
import type { Phrase } from '../assistant/languages/phrases.ts';
import { createTranslation } from '../assistant/languages/translate.ts';

/** The pages on which somebody signs in or lets Vesk read an app. Who can't read them would allow anything. */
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
];

const { fromEnglish } = createTranslation(phrases);

export interface PageLanguage {
  /** For the page's root element. */
  code: string;
  say(english: string): string;
}

/** @param languages the locale of a user, or what their browser asks for: "ja,en;q=0.9". */
export function pageLanguage(languages: string): PageLanguage {
  const language = ownLanguage(languages.split(/[,;]/)[0] ?? '');
  return {
    code: language ?? 'en',
    say: (english) => (language && fromEnglish[language](english)) || english,
  };
}
