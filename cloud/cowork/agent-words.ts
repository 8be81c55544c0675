/*
 * Holds the agent's texts in three languages and picks one set by locale. `agentWords` is the way
 * in: it lays wrappers over the chosen table that pass names through `asWritten` before they enter
 * a Markdown sentence. The tables therefore expect names that are already escaped there, and
 * callers hand over plain ones. Labels of steps take names unchanged.
 */
import type { KindOfFile } from './tasks/tidy-folder.ts';

/** What the agent says and how it names things, in the language of a user. */
export interface AgentWords {
  lookFirst: string;
  lookStep: string;
  searchStep: string;
  /**
   * The step texts get names just as they are; `agentWords` wraps none of them.
   */
  writeStep(name: string): string;
  readStep(count: number): string;
  changeStep(name: string): string;
  moveStep(count: number): string;
  deleteStep(names: readonly string[]): string;
  renameStep(from: string, to: string): string;

  /**
   * From here on, each text that takes a name gets it escaped by `agentWords`, so a caller must
   * not escape it as well.
   */
  wrote(name: string): string;
  toFillIn: string;
  changed(name: string): string;
  tidied(files: number, folders: number): string;
  isTidy: string;
  deleted(names: readonly string[]): string;
  renamed(from: string, to: string): string;
  foundNone: string;
  /** In place of doing something else than what was asked. */
  cannotDo: string;
  /** Whoever wants to have it as it was is shown the way. */
  takeBack: string;
  mayNotSearch: string;
  changedMeanwhile(name: string): string;
  folderIsGone(name: string): string;
  /** In place of what was to be said: some of it would not be true. */
  wereGone(names: readonly string[]): string;
  contents(names: readonly string[]): string;

  /** Below a summary of some of the files. */
  isPartOf(told: number, all: number): string;
  summaryName: string;
  kindsOfFiles: Readonly<Record<KindOfFile, string>>;
  /** What it offers to do in a folder; `prompt` is what it is then asked. */
  suggestions: readonly { label: string; prompt: string }[];
}

/**
 * The type makes the compiler demand each text, and a word for each kind of file, in each
 * language.
 */
const english: AgentWords = {
  lookFirst: 'First I look at what is in the folder, so that nothing is written twice.',
  lookStep: 'Look at what is in the folder',
  searchStep: 'Find what the team knows about it',
  writeStep: (name) => `Write “${name}”`,
  // Only exactly 1 gets the singular; 0 would read “Read 0 files”.
  readStep: (count) => (count === 1 ? 'Read the file' : `Read ${count} files`),
  changeStep: (name) => `Change “${name}”`,
  moveStep: (count) =>
    count === 1 ? 'Move one file into a folder' : `Move ${count} files into folders`,
  deleteStep: (names) => `Delete ${names.join(', ')}`,
  renameStep: (from, to) => `Rename “${from}” to “${to}”`,
  wrote: (name) => `**${name}** is in the folder.`,
  toFillIn: 'What only you know stands in brackets.',
  changed: (name) => `I have changed **${name}**.`,
  // Both numbers choose a form. 4 and 1 give “4 files lie in one folder now”, 4 and 2 give “4
  // files lie in 2 folders now”. For a single file the number of folders is ignored, as it can lie
  // in only one.
  tidied: (files, folders) =>
    files === 1
      ? 'One file lies in a folder now, by what it is.'
      : `${files} files lie in ${folders === 1 ? 'one folder' : `${folders} folders`} now, by what they are.`,
  isTidy: 'There is nothing to tidy up: no file lies around.',
  deleted: (names) => `Deleted: ${names.join(', ')}.`,
  renamed: (from, to) => `“${from}” is called **${to}** now.`,
  foundNone:
    'I found no file of that name here, so I have changed nothing. Tell me its whole name.',
  cannotDo:
    'I can’t do that, so I have changed nothing. Ask me to write, rename or delete a file, to change a text, or to sum up or tidy up the folder.',
  takeBack:
    'I have changed nothing now. “Version history” in the menu at the top shows what I did, and “Restore” there takes it back.',
  mayNotSearch:
    'I couldn’t look for documents, so I have written nothing. Let me find documents, and ask again.',
  changedMeanwhile: (name) =>
    `Somebody has changed “${name}” while I was at work, so I have left it alone. Ask again, and I go by what it says now.`,
  folderIsGone: (name) => `The folder “${name}” is no longer where it was.`,
  // The blank line sets the list apart from the sentence, so that Markdown shows it as a list.
  wereGone: (names) =>
    `All the rest is done, but when I came to them, these were no longer there:\n\n${toList(names)}`,
  // An empty folder gets a sentence of its own instead of an introduction with no list below it.
  contents: (names) =>
    names.length > 0 ? `This is in the folder:\n\n${toList(names)}` : 'The folder is empty.',
  isPartOf: (told, all) =>
    `This is about ${told} of the ${all} files in the folder, not all of them.`,
  summaryName: 'Summary',
  kindsOfFiles: {
    text: 'Documents',
    table: 'Tables',
    picture: 'Pictures',
    recording: 'Recordings',
    other: 'Other files',
  },
  suggestions: [
    { label: 'Summarize the folder', prompt: 'Summarize the files in this folder' },
    { label: 'Tidy up', prompt: 'Tidy up this folder' },
    { label: 'Write a status report', prompt: 'Write a status report' },
  ],
};

/**
 * Makes the same choices between one and several as the English texts. The prompts of the
 * suggestions are translated too, so the agent is then asked in the user's language.
 */
const french: AgentWords = {
  lookFirst: 'Je regarde d’abord ce que contient le dossier, pour ne rien écrire en double.',
  lookStep: 'Regarder ce que contient le dossier',
  searchStep: 'Trouver ce que l’équipe en sait',
  writeStep: (name) => `Écrire « ${name} »`,
  readStep: (count) => (count === 1 ? 'Lire le fichier' : `Lire ${count} fichiers`),
  changeStep: (name) => `Modifier « ${name} »`,
  moveStep: (count) =>
    count === 1
      ? 'Ranger un fichier dans un dossier'
      : `Ranger ${count} fichiers dans des dossiers`,
  deleteStep: (names) => `Supprimer ${names.join(', ')}`,
  renameStep: (from, to) => `Renommer « ${from} » en « ${to} »`,
  wrote: (name) => `**${name}** se trouve dans le dossier.`,
  toFillIn: 'Ce que vous seul savez figure entre crochets.',
  changed: (name) => `J’ai modifié **${name}**.`,
  // One file needs a whole sentence of its own, since noun, verb and participle all change with
  // the number. 3 and 1 give “3 fichiers sont maintenant rangés dans un dossier.”
  tidied: (files, folders) =>
    files === 1
      ? 'Un fichier est maintenant rangé dans un dossier.'
      : `${files} fichiers sont maintenant rangés dans ${folders === 1 ? 'un dossier' : `${folders} dossiers`}.`,
  isTidy: 'Il n’y a rien à ranger : aucun fichier ne traîne.',
  deleted: (names) => `Supprimé : ${names.join(', ')}.`,
  renamed: (from, to) => `« ${from} » s’appelle maintenant **${to}**.`,
  foundNone:
    'Je n’ai trouvé ici aucun fichier de ce nom et n’ai donc rien modifié. Donnez-moi son nom complet.',
  cannotDo:
    'Je ne sais pas faire cela et n’ai donc rien modifié. Demandez-moi d’écrire, de renommer ou de supprimer un fichier, de modifier un texte, ou de résumer ou ranger le dossier.',
  takeBack:
    'Je n’ai rien modifié à l’instant. « Historique des versions » dans le menu en haut montre ce que j’ai fait, et « Restaurer » permet de revenir en arrière.',
  mayNotSearch:
    'Je n’ai pas pu chercher de documents, je n’ai donc rien écrit. Autorisez-moi à trouver des documents, puis redemandez.',
  changedMeanwhile: (name) =>
    `Quelqu’un a modifié « ${name} » pendant mon travail, je n’y ai donc pas touché. Redemandez, et je partirai de ce qu’il contient maintenant.`,
  folderIsGone: (name) => `Le dossier « ${name} » n’est plus à sa place.`,
  wereGone: (names) =>
    `Tout le reste est fait, mais ceci n’était plus là quand j’y suis arrivé :\n\n${toList(names)}`,
  contents: (names) =>
    names.length > 0 ? `Le dossier contient :\n\n${toList(names)}` : 'Le dossier est vide.',
  isPartOf: (told, all) =>
    `Ce résumé porte sur ${told} des ${all} fichiers du dossier, pas sur tous.`,
  summaryName: 'Résumé',
  kindsOfFiles: {
    text: 'Documents',
    table: 'Tableaux',
    picture: 'Images',
    recording: 'Enregistrements',
    other: 'Autres fichiers',
  },
  suggestions: [
    { label: 'Résumer le dossier', prompt: 'Résumez les fichiers de ce dossier' },
    { label: 'Ranger', prompt: 'Rangez ce dossier' },
    { label: 'Rédiger un rapport d’étape', prompt: 'Rédigez un rapport d’étape' },
  ],
};

/**
 * Needs no forms for one and several, as Japanese nouns stay the same: a count of 1 simply reads
 * “1 件のファイル”. Names are joined with “、” instead of a comma and a space.
 */
const japanese: AgentWords = {
  lookFirst: '同じものを二度書かないように、まずフォルダーの中身を確認します。',
  lookStep: 'フォルダーの中身を確認する',
  searchStep: 'チームが知っていることを探す',
  writeStep: (name) => `「${name}」を書く`,
  readStep: (count) => `${count} 件のファイルを読む`,
  changeStep: (name) => `「${name}」を変更する`,
  moveStep: (count) => `${count} 件のファイルをフォルダーに移す`,
  deleteStep: (names) => `${names.join('、')} を削除する`,
  renameStep: (from, to) => `「${from}」の名前を「${to}」に変える`,
  wrote: (name) => `**${name}** をフォルダーに保存しました。`,
  toFillIn: 'ご本人しか知らないことは角かっこで示しています。',
  changed: (name) => `**${name}** を変更しました。`,
  tidied: (files, folders) =>
    `${files} 件のファイルを種類ごとに ${folders} 個のフォルダーに分けました。`,
  isTidy: '片付けるものはありません。',
  deleted: (names) => `削除しました：${names.join('、')}`,
  renamed: (from, to) => `「${from}」の名前は **${to}** になりました。`,
  foundNone:
    'その名前のファイルが見つからなかったため、何も変更していません。ファイル名をすべてお知らせください。',
  cannotDo:
    'それはできないため、何も変更していません。ファイルの作成、名前の変更、削除、文章の変更、フォルダーの要約や片付けをお申し付けください。',
  takeBack:
    '今は何も変更していません。上のメニューの「バージョン履歴」で私の作業を確認し、「復元」で元に戻せます。',
  mayNotSearch:
    'ドキュメントを探せなかったため、何も書いていません。検索を許可してから、もう一度お試しください。',
  changedMeanwhile: (name) =>
    `作業中に「${name}」が変更されたため、そのままにしました。もう一度お試しいただければ、今の内容をもとに作業します。`,
  folderIsGone: (name) => `フォルダー「${name}」は元の場所にありません。`,
  wereGone: (names) =>
    `ほかはすべて終わりましたが、次のものは作業の時点でもうありませんでした。\n\n${toList(names)}`,
  contents: (names) =>
    names.length > 0
      ? `フォルダーの中身は次のとおりです。\n\n${toList(names)}`
      : 'フォルダーは空です。',
  // The sentence names the total first, so the parameters appear the other way round: 3 told of 10
  // reads “10 件のファイルのうち 3 件”.
  isPartOf: (told, all) =>
    `これはフォルダーにある ${all} 件のファイルのうち ${told} 件についてのもので、すべてではありません。`,
  summaryName: '要約',
  kindsOfFiles: {
    text: 'ドキュメント',
    table: '表',
    picture: '画像',
    recording: '録音',
    other: 'その他',
  },
  suggestions: [
    { label: 'フォルダーを要約', prompt: 'このフォルダーのファイルを要約してください' },
    { label: '片付ける', prompt: 'このフォルダーを片付けてください' },
    { label: '進捗報告を書く', prompt: '進捗報告を書いてください' },
  ],
};

/**
 * Relies on names without line breaks, which would split an entry in two. `asWritten` has replaced
 * them by the time a name gets here.
 */
function toList(names: readonly string[]): string {
  return names.map((name) => `- ${name}`).join('\n');
}

/**
 * What the agent says is Markdown, and whoever shares a folder gives names to files: they must neither look
 * otherwise than they are nor become links.
 */
export function asWritten(name: string): string {
  return name
    .replace(/[\p{Cc}\u202A-\u202E\u2066-\u2069]/gu, '\uFFFD')
    .replace(/[\\`*[\]<>~]|(?<![\p{L}\p{N}])_|_(?![\p{L}\p{N}])/gu, '\\$&');
}

export function agentWords(locale: string): AgentWords {
  // Only the part before the first hyphen counts: “fr-CA” gives “fr”. A language without a table
  // of its own gets English.
  const [language] = locale.split('-');
  const words = { fr: french, ja: japanese }[language ?? ''] ?? english;
  const allAsWritten = (names: readonly string[]) => names.map(asWritten);
  // The spread has to come first, or the table's own functions would replace the wrappers below. A
  // new text that puts a name into Markdown needs a wrapper here too; without one the name goes
  // through unescaped.
  return {
    ...words,
    // The name is escaped before the sentence puts its own asterisks around it, so “a*b.md”
    // becomes “**a\*b.md**” and the bold type ends where it should.
    wrote: (name) => words.wrote(asWritten(name)),
    changed: (name) => words.changed(asWritten(name)),
    renamed: (from, to) => words.renamed(asWritten(from), asWritten(to)),
    // Each name is escaped by itself, before the table joins them, so the separators and list
    // marks that it adds keep their meaning.
    deleted: (names) => words.deleted(allAsWritten(names)),
    changedMeanwhile: (name) => words.changedMeanwhile(asWritten(name)),
    folderIsGone: (name) => words.folderIsGone(asWritten(name)),
    wereGone: (names) => words.wereGone(allAsWritten(names)),
    contents: (names) => words.contents(allAsWritten(names)),
  };
}
