import { intoEnglish } from '../assistant/into-english.ts';

/**
 * What people ask for in a folder, in the languages of the sample users. Names of files stay as they are written,
 * which the assistant takes for words.
 */
const phrases: readonly (readonly [pattern: RegExp, english: string])[] = [
  // French
  [/^\s*(?:supprime|efface)[rz]?\s+(.+)$/i, 'Delete $1'],
  // "…et supprime plan.md" is no part of the name.
  [
    /^\s*renomme[rz]?\s+(.+)\s+en\s+(.+\.\w+),?\s+(?:et|puis|mais)\s+(.+)$/i,
    'Rename $1 to $2 and $3',
  ],
  [/^\s*renomme[rz]?\s+(.+)\s+en\s+(.+)$/i, 'Rename $1 to $2'],
  [/^\s*raccourci\S*\s+(.+\.\w+)\W*$/i, 'Make $1 shorter'],
  [
    /^\s*résume[rz]?\s+(?:les (?:fichiers|documents) (?:de|dans) )?(?:ce|le) dossier\W*$/i,
    'Summarize the files in this folder',
  ],
  [/^\s*(?:que contient|qu[’']y a-t-il dans) (?:ce|le) dossier\W*$/i, 'What is in this folder?'],
  // Japanese
  [/^(.+?)\s*を(?:削除|消)\S*$/, 'Delete $1'],
  [/^(.+?)\s*の(?:名前|ファイル名)を\s*(.+?)\s*に(?:変更|変え|し)\S*$/, 'Rename $1 to $2'],
  [/^(.+\.\w+)\s*を短く\S*$/, 'Make $1 shorter'],
  [/^この?フォルダー(?:の(?:ファイル|中身))?を要約\S*$/, 'Summarize the files in this folder'],
  [/^このフォルダー(?:の中)?には?何が\S*$/, 'What is in this folder?'],
];

export function wishInEnglish(text: string): string {
  const known = intoEnglish(text);
  // "notes.mdを削除しないで" must not delete it.
  if (/^Never\b/.test(known)) return known;
  for (const [pattern, english] of phrases) {
    if (pattern.test(text)) return text.replace(pattern, english);
  }
  return known;
}
