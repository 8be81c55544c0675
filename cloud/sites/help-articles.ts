/*
 * Answers the links that lead out of the application with short articles in English, French or
 * Japanese. The table pairs a pattern for host and path with the words in the three languages.
 * findHelpArticle() looks for the first pattern that fits an address, chooses a language from the
 * reader's header and returns the content of a page. An address that no pattern fits gives
 * undefined, which leaves it to the caller what to show instead. Nothing is read from the store or
 * changed, so the result depends on the two arguments alone.
 */
import { escapeHtml } from '../server/html-page.ts';
import type { SiteContent } from './site-page.ts';

/** Title and text. */
type Words = readonly [title: string, text: string];

/**
 * An article needs all three languages, as there is no fallback from one to another once the
 * language is chosen. The names en, fr and ja are the codes used to look the words up, so a
 * further language needs its code here, in the pattern that reads the header and in the cast after
 * it.
 */
interface Article {
  /** Host and path. */
  place: RegExp;
  en: Words;
  fr: Words;
  ja: Words;
}

/** What the application itself links to, on the maker's sites. */
const articles: readonly Article[] = [
  {
    place: /^help\.[^/]+\/vesk\/privacy$/,
    en: [
      'Your apps and your privacy',
      'Vesk finds only what you can open in your apps yourself. When you disconnect an app, its contents leave the search. All that you do with the sample company stays on this computer.',
    ],
    fr: [
      'Vos applications et votre vie privée',
      'Vesk ne trouve que ce que vous pouvez ouvrir vous-même dans vos applications. Lorsque vous en déconnectez une, son contenu disparaît de la recherche. Tout ce que vous faites avec l’entreprise d’exemple reste sur cet ordinateur.',
    ],
    ja: [
      'アプリとプライバシー',
      'Vesk が見つけるのは、あなた自身がアプリで開けるものだけです。アプリの接続を解除すると、その内容は検索に表示されなくなります。サンプル会社での操作は、すべてこのコンピューターの中にとどまります。',
    ],
  },
  {
    place: /^help\.[^/]+\/vesk\/(?:ai-principles|ai-and-your-data)$/,
    en: [
      'AI and your data',
      'Answers name their sources, so that you can check them. What you and your team write trains no model. The sample company has no language model at all: it quotes what it finds.',
    ],
    fr: [
      'L’IA et vos données',
      'Les réponses citent leurs sources pour que vous puissiez les vérifier. Ce que vous et votre équipe écrivez n’entraîne aucun modèle. L’entreprise d’exemple n’a d’ailleurs pas de modèle de langage : elle cite ce qu’elle trouve.',
    ],
    ja: [
      'AI とあなたのデータ',
      '回答には出典が示されるので、内容を確かめられます。あなたやチームが書いたものが、モデルの学習に使われることはありません。サンプル会社には言語モデルがなく、見つけたものを引用します。',
    ],
  },
  {
    place: /^help\.[^/]+\/vesk\/share-stacks$/,
    en: [
      'Share a stack',
      'Invite colleagues to a stack by name or with a link, to read it or to change it. Whoever can open the stack can also open what has been added to it, and the owners of that content see the name of the stack.',
    ],
    fr: [
      'Partager une pile',
      'Invitez des collègues par leur nom ou avec un lien, pour lire la pile ou pour la modifier. Les personnes qui peuvent ouvrir la pile peuvent aussi ouvrir ce qui y a été ajouté, et les propriétaires de ce contenu voient le nom de la pile.',
    ],
    ja: [
      'スタックを共有する',
      '名前またはリンクで同僚を招待し、閲覧または編集してもらえます。スタックを開ける人は、追加されたコンテンツも開けます。コンテンツの所有者には、スタックの名前が表示されます。',
    ],
  },
  {
    place: /^help\.[^/]+\/vesk\/stacks$/,
    en: [
      'What stacks are good for',
      'A stack collects the links, files and notes of a project in one place. Sort them into sections, ask questions about everything inside, and share the stack with your team.',
    ],
    fr: [
      'À quoi servent les piles',
      'Une pile rassemble les liens, les fichiers et les notes d’un projet. Classez-les en sections, posez des questions sur tout ce qu’elle contient et partagez-la avec votre équipe.',
    ],
    ja: [
      'スタックでできること',
      'スタックには、プロジェクトのリンク、ファイル、メモを 1 か所にまとめられます。セクションに分けたり、中身について質問したり、チームと共有したりできます。',
    ],
  },
  {
    place: /^help\.[^/]+\/vesk\/answers$/,
    en: [
      'Answers above the results',
      'When your documents answer a search, the answer stands above the results. Its numbers lead to the documents that it comes from.',
    ],
    fr: [
      'Les réponses au-dessus des résultats',
      'Lorsque vos documents répondent à une recherche, la réponse s’affiche au-dessus des résultats. Ses numéros mènent aux documents dont elle provient.',
    ],
    ja: [
      '検索結果の上に表示される回答',
      'ドキュメントに答えがあるときは、検索結果の上に回答が表示されます。番号から、もとになったドキュメントを開けます。',
    ],
  },
  {
    place: /^help\.[^/]+\/vesk\/connect-\w+$/,
    en: [
      'Apps that ask for an administrator',
      'Some apps let Vesk in only after an administrator of your team has allowed it there. Afterwards, everybody can connect their own account in the settings.',
    ],
    fr: [
      'Les applications qui demandent un administrateur',
      'Certaines applications n’acceptent Vesk qu’une fois qu’un administrateur de votre équipe l’a autorisé. Ensuite, chacun peut connecter son propre compte dans les paramètres.',
    ],
    ja: [
      '管理者の許可が必要なアプリ',
      'チームの管理者が許可するまで Vesk を接続できないアプリがあります。許可された後は、だれでも設定から自分のアカウントを接続できます。',
    ],
  },
  {
    place: /^www\.[^/]+\/account$/,
    en: [
      'Your account',
      'The people of the sample company live on this computer, and their accounts stay as they are. To be somebody else, log out of Vesk and sign in again.',
    ],
    fr: [
      'Votre compte',
      'Les personnes de l’entreprise d’exemple vivent sur cet ordinateur, et leurs comptes restent tels quels. Pour devenir quelqu’un d’autre, déconnectez-vous de Vesk, puis reconnectez-vous.',
    ],
    ja: [
      'あなたのアカウント',
      'サンプル会社の人たちはこのコンピューターの中にいて、アカウントは変更できません。別の人になるには、Vesk からログアウトして、もう一度サインインしてください。',
    ],
  },
  {
    place: /^www\.[^/]+\/(?:services-agreement|usage-limits)$/,
    en: [
      'Nothing to agree to',
      'The sample company lives on this computer. It has no terms, and no limits on how much you use it.',
    ],
    fr: [
      'Rien à accepter',
      'L’entreprise d’exemple vit sur cet ordinateur. Elle n’a ni conditions ni limites d’utilisation.',
    ],
    ja: [
      '同意が必要なものはありません',
      'サンプル会社はこのコンピューターの中にあります。利用規約も、利用量の上限もありません。',
    ],
  },
  {
    place: /^(?:extensions|apps)\.havlund\.example\/|^www\.havlund\.example\/install$/,
    en: [
      'Vesk is here already',
      'Vesk runs on this computer. There is no extension for browsers and no version for phones yet.',
    ],
    fr: [
      'Vesk est déjà là',
      'Vesk fonctionne sur cet ordinateur. Il n’existe pas encore d’extension pour les navigateurs ni de version pour les téléphones.',
    ],
    ja: [
      'Vesk はもうここにあります',
      'Vesk はこのコンピューターで動いています。ブラウザーの拡張機能とスマートフォン版は、まだありません。',
    ],
  },
];

/** In the language that the reader's browser asks for first. */
export function findHelpArticle(
  { host, pathname }: URL,
  acceptedLanguages: string | null,
): SiteContent | undefined {
  // Host and path are joined without scheme, query or fragment, for example
  // "help.havlund.example/vesk/stacks". Most patterns are anchored at both ends, so
  // "/vesk/share-stacks" can't be taken for "/vesk/stacks", and a slash at the end already
  // prevents a match. The first fit wins, which makes the order of the table count if two patterns
  // overlap. The patterns must stay without the g and y flags: with either, test() remembers where
  // it stopped, and the next call with the same pattern would start from there.
  const article = articles.find(({ place }) => place.test(host + pathname));
  if (!article) return undefined;
  // Looks at the beginning of the header only: "fr-CA,en;q=0.8" gives French, while "en,fr" and
  // "de,fr" both give English, because a later entry isn't considered. The \b keeps longer codes
  // that begin with the same letters, such as "frr", from counting as French. A missing header
  // becomes an empty string, nothing matches, and the empty array lets the default apply.
  const [, language = 'en'] = /^\s*(fr|ja)\b/i.exec(acceptedLanguages ?? '') ?? [];
  // The pattern ignores case, but the keys of an article are lower case, so "FR" has to be lowered
  // before the lookup. The cast holds because only the two captured codes or the default can
  // arrive here.
  const lang = language.toLowerCase() as 'en' | 'fr' | 'ja';
  const [title, text] = article[lang];
  // The language goes along with the text, so that the page can declare the one it is really
  // written in. The title is returned as plain text and escaped only within the content; whoever
  // puts it into markup elsewhere has to escape it there.
  return { title, lang, content: `<h1>${escapeHtml(title)}</h1><p>${escapeHtml(text)}</p>` };
}
