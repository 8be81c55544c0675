import { intoEnglish } from '../assistant/into-english.ts';

/** Only what asks for it: "notes.mdを削除するな" and "notes.mdを削除した方がいいですか" must not delete it. */
const politely = String.raw`(?:(?:おいて)?(?:(?:くだ|下)さい(?:ませんか)?|(?:もら|くれ)え?(?:る|(?:ます|ません)か)|いただけ(?:ます|ません)か|(?:ほし|欲し)い(?:です)?|ちょうだい|おいて)[？?]?)?[ねよ。！!\s]*`;
const end = String.raw`(?:する|を?お願い(?:します)?|して${politely})?[。！!\s]*`;
/** "…、plan.mdは残して" */
const sparing = `(?:、[^、。]+[はを](?:残して|そのままにして)${politely})?`;
const toDelete = `(?:(?:削除|消去)${end}|消(?:す|して${politely}))${sparing}`;
const toRename = `(?:名前を)?(?:(?:変更|改名|リネーム)${end}|変え(?:る|て${politely}))`;

/**
 * What people ask for in a folder, in the languages of the sample users. Names of files stay as they are written,
 * which the assistant takes for words.
 */
const phrases: readonly (readonly [pattern: RegExp, english: string])[] = [
  // French
  [
    /^(?!\s*merci)(?:[\s,.!]*(?:non|stop|arrête[rz]?|merci|ne fais(?:tes)? rien|laisse[rz]? tomber)(?!\p{L}))+[\s.!]*$/iu,
    'Stop',
  ],
  [
    /^\s*remplace[rz]?\s+“?(.+?)”?\s+par\s+“?(.+?)”?\s+dans\s+(.+\.\w+”?)\W*$/i,
    'Replace $1 with $2 in $3',
  ],
  [/^\s*ajoute[rz]?\s+“?(.+?)”?\s+(?:à(?: la fin de)?|dans)\s+(.+\.\w+”?)\W*$/i, 'Add $1 to $2'],
  [
    /^\s*(?:supprime|efface)[rz]?\s+(.+?)\s+(?:de|du|dans) (?:(?:ce|le) )?dossier\W*$/i,
    'Delete $1 from this folder',
  ],
  [/^\s*(?:supprime|efface)[rz]?\s+(.+)$/i, 'Delete $1'],
  // "…et supprime plan.md" is no part of the name.
  [
    /^\s*renomme[rz]?\s+(.+)\s+en\s+(.+\.\w+),?\s+(?:et|puis|mais)\s+(.+)$/i,
    'Rename $1 to $2 and $3',
  ],
  [/^\s*(?:renomme[rz]?|change[rz]? le nom d[eu])\s+(.+)\s+en\s+(.+)$/i, 'Rename $1 to $2'],
  [/^\s*raccourci\S*\s+(.+\.\w+)\W*$/i, 'Make $1 shorter'],
  [
    /^\s*résume[rz]?\s+(?:les (?:fichiers|documents) (?:de|dans) )?(?:ce|le) dossier\W*$/i,
    'Summarize the files in this folder',
  ],
  [/^\s*(?:que contient|qu[’']y a-t-il dans) (?:ce|le) dossier\W*$/i, 'What is in this folder?'],
  [
    /^\s*(?:(?:liste|montre|énumère)\S*\s+(?:tous )?les fichiers|combien de fichiers|quels fichiers y a-t-il|y a-t-il .+ (?:ici|dossier)\W*$).*$/i,
    'What is in this folder?',
  ],
  [/^\s*(?:que contient|qu[’']y a-t-il dans) (.+\.\w+)\W*$/i, 'What is in $1?'],
  // Japanese
  [
    /^(?:[\s、。！!]*(?:いいえ|いや|(?:や|止)めて(?:ください)?|中止(?:して)?(?:ください)?|キャンセル|待って(?:ください)?|結構です))+[\s。！!]*$/,
    'Stop',
  ],
  [new RegExp(String.raw`^(.+?)\s*[をのは]?\s*${toDelete}$`), 'Delete $1'],
  [
    new RegExp(
      String.raw`^(.+?)\s*の(?:名前|ファイル名)を\s*(.+?)\s*に(?:して${politely}|${toRename})$`,
    ),
    'Rename $1 to $2',
  ],
  // Without an ending, "notes.mdをPDFに変更して" wants another kind of file.
  [
    new RegExp(String.raw`^(.+?)\s*を\s*(.+?\.\w+”?)\s*(?:という名前)?に${toRename}$`),
    'Rename $1 to $2',
  ],
  [
    new RegExp(
      `^(.+?\\.\\w+”?)の“?(.+?)”?を“?(.+?)”?に(?:変更${end}|(?:置き?換|書き?換|変)え(?:る|て${politely}))$`,
    ),
    'Replace $2 with $3 in $1',
  ],
  [/^(.+?)を.+に(?:改名|リネーム|名前を変)/, 'Rename $1'],
  [/^(.+\.\w+)\s*を短く\S*$/, 'Make $1 shorter'],
  [/^この?フォルダー(?:の(?:ファイル|中身))?を要約\S*$/, 'Summarize the files in this folder'],
  [/^このフォルダー(?:の中)?には?何が\S*$/, 'What is in this folder?'],
  [/^(.+\.\w+)\s*には?何が\S*$/, 'What is in $1?'],
];

/**
 * What asks for no document, though nobody here has an English word for it. All that isn't known would be written
 * down, under the name of the question.
 */
const others: readonly (readonly [pattern: RegExp, english: string])[] = [
  // French
  [
    /^\s*(?:explique|décris|montre|ouvre|lis|c[’']est quoi|que dit)\S*\s+(.+\.\w+”?)\W*$/i,
    'What is in $1?',
  ],
  [
    /^\s*(?:attends|parfait|super|génial|excellent|bravo|très bien|continue)(?!\p{L})[^\p{L}]*$/iu,
    'OK',
  ],
  [
    /^\s*(?:aide|traduis|traduire|envoie|envoyer|copie|déplace|imprime|compare|compte|calcule|vérifie|fusionne|convertis|trie|classe|partage|vide)[rz]?(?!\p{L}).*$/iu,
    'Help',
  ],
  // Japanese
  [/^(.+\.\w+”?)\s*(?:を|について)\s*(?:説明|見せ|教え|読ん)\S*$/, 'What is in $1?'],
  [
    /^(?!.*[書作]).*(?:ファイル|フォルダー).*(?:一覧|いくつ|何[個件]|あり?ます|ある[？?]|見せて).*$/,
    'What is in this folder?',
  ],
  [
    /^(?:ちょっと)?(?:待って|完璧|続けて|いいです?ね|素晴らしい|すごい|了解|[分わ]かりました)(?:です|ください|ね)*[。！!\s]*$/,
    'OK',
  ],
  // Who asks whether to delete something hears that nothing has been changed.
  [/^(?!.*(?:書い|まとめ)).*(?:削除|消[しす]).*$/, 'Help'],
  [
    /^(?!.*(?:書い(?!てある|た)|作っ|作成|まとめ|(?:もら|くれ|いただ)\S*か[。？?]*$)).+(?:[？?]|か。?|(?:教え|探し|調べ|見つけ)て\S*)\s*$/,
    'Tell me about $&',
  ],
  [/^(?!.*(?:書|作|まとめ|用意|準備)).+[てで](?:(?:くだ|下)さい)?[ね。！!\s]*$/, 'Help'],
];

/** Words that only a translation has put there. */
const isKnown =
  /\b(?:Add|Am|Are|Brainstorm|Can|Cancel|Catch|Change|Compare|Draft|Explain|Find|Give|Search|Show|Tell|Translate|Do|Does|Have|Hello|How|Is|List|Make|Prepare|Remind|Remove|Replace|Schedule|Shorten|Summarize|Thanks|Tidy|Turn|What|When|Where|Which|Who|Write)\b|^(?:up-to-date|executive summary|agenda)/;

/** What is to become of a plan, as the user says it of the proposed one. */
const changes: readonly (readonly [pattern: RegExp, english: string])[] = [
  [/^\s*(?:garde|conserve|laisse)[rz]?\s+([^,;]+)$/i, 'Keep $1'],
  [/^\s*ne (?:supprime|efface)[rz]? (?:pas|plus)\s+([^,;]+)$/i, 'Keep $1'],
  [/^\s*(?:supprime|efface)[rz]? aussi\s+([^,;]+)$/i, 'Delete $1, too'],
  [
    new RegExp(`^([^、]+?)[はを](?:残して|そのままにして|(?:削除し|消さ)ないで)${politely}$`),
    'Keep $1',
  ],
  [new RegExp(`^([^、]+?)も${toDelete}$`), 'Delete $1, too'],
];

/** In signs. What is longer is a pasted text, in which the patterns would search for minutes. */
const longestWish = 1000;

/** "Ask before you change files", wherever it stands in a wish. */
const consents: readonly (readonly [pattern: RegExp, english: string])[] = [
  [
    /(?<=^|[.!?:;,\n]\s*)demande[rz]?(?:-moi)?(?: (?:la permission|mon accord|confirmation))? avant d(?:e |['’])(?:modifier|changer|supprimer|effacer|écrire|toucher|renommer)(?!\p{L})[^.!?:;,\n]*(?:[.!?:;,]+\s*|$)(?:(?:et|puis) )?/iu,
    'Ask before changing files. ',
  ],
  [
    /(?<=^|[.!?:;,\n]\s*)demande[rz]?(?:-moi)?(?: (?:la permission|mon accord|confirmation))? avant d(?:e |['’])(?:exécuter|lancer)(?!\p{L})[^.!?:;,\n]*(?:[.!?:;,]+\s*|$)(?:(?:et|puis) )?/iu,
    'Ask before running commands. ',
  ],
  [
    /[^。、！\n]*(?:変更|編集|削除|書き換え|書き込|作成)[^。、！\n]{0,8}前に[^。、！\n]*(?:確認|聞い|尋ね|許可)[^。！\n]*(?:[。！]\s*|$)/,
    'Ask before changing files. ',
  ],
  [
    /[^。、！\n]*実行[^。、！\n]{0,8}前に[^。、！\n]*(?:確認|聞い|尋ね|許可)[^。！\n]*(?:[。！]\s*|$)/,
    'Ask before running commands. ',
  ],
];

/** With them in front, in English, and the rest in the user's own words. */
export function consentsInEnglish(wish: string): string {
  if (wish.length > longestWish) return wish;
  const wanted = consents.filter(([pattern]) => pattern.test(wish));
  const rest = wanted.reduce((left, [pattern]) => left.replace(pattern, ''), wish).trim();
  return rest ? wanted.map(([, english]) => english).join('') + rest : wish;
}

/** Every line after the first one changes what the first one asks for. */
export function wishInEnglish(whole: string): string {
  if (whole.length > longestWish) return intoEnglish(whole);
  const [before = ''] = /^(?:Ask before [a-z ]+\. )+/.exec(whole) ?? [];
  return before + taskInEnglish(whole.slice(before.length));
}

function taskInEnglish(text: string): string {
  const [wish = '', ...others] = text.split('\n');
  const task = others.length > 0 && byPhrases(withoutPoliteness(wish), phrases);
  if (!task) return lineInEnglish(text);
  const inEnglish = (line: string) =>
    byPhrases(withoutPoliteness(line), [...changes, ...phrases]) ?? line;
  return [task, ...others.map(inEnglish)].join('\n');
}

function lineInEnglish(text: string): string {
  const wish = withoutPoliteness(text);
  const known = intoEnglish(wish);
  // "notes.mdを削除しないで" must not delete it.
  if (/^Never\b/.test(known)) return known;
  const task = byPhrases(wish, phrases);
  return task ?? (isKnown.test(known) ? known : (byPhrases(wish, others) ?? known));
}

function byPhrases(wish: string, known: typeof phrases): string | undefined {
  const said = wish.replace(/[«「『]\s*([^»」』\n]+?)\s*[»」』]/g, '“$1”');
  const [pattern, english] = known.find(([one]) => one.test(said)) ?? [];
  return pattern && english && withCommas(said.replace(pattern, english));
}

const frenchTask = '(?=(?:supprime|efface|renomme|raccourci|résume|range)[rz]?(?!\\p{L}))';
const frenchPoliteness: readonly RegExp[] = [
  /(?<=\S),?\s+(?:s[’']il (?:te|vous) pla[iî]t|svp|stp|merci(?: d[’']avance)?)(?=\W*$)/i,
  new RegExp(
    `^\\s*(?:bonjour|salut|s[’']il (?:te|vous) pla[iî]t|svp|stp)[\\s,!]+${frenchTask}`,
    'iu',
  ),
];
const frenchRequest = new RegExp(
  String.raw`^\s*(?:(?:peux|pourrais)-tu|(?:pouvez|pourriez)-vous|est-ce que (?:tu peux|vous pouvez)|tu peux|vous pouvez|veuillez|je (?:veux|voudrais)|j[’']aimerais)\s+${frenchTask}(.+?)[\s?]*$`,
  'iu',
);

/** "Peux-tu supprimer notes.md, s’il te plaît?" asks for what "Supprime notes.md" does, and names no other file. */
function withoutPoliteness(text: string): string {
  return frenchPoliteness
    .reduce((left, pattern) => left.replace(pattern, ''), text)
    .replace(frenchRequest, '$1');
}

/** "Delete a.mdとb.md" names two files; "母と子.md" is one. */
function withCommas(wish: string): string {
  const [, named = ''] = /^Delete (.+?)(?:, too)?$/.exec(wish) ?? [];
  const names = named.split(/\s*(?:と|や|、|・|および|及び)\s*/);
  const areFiles = names.length > 1 && names.every((name) => /\.\w+”?$|^“.+”$/.test(name));
  return areFiles ? wish.replace(named, names.join(', ')) : wish;
}
