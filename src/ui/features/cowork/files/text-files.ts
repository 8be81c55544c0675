import { fileKindFromName } from '#runtime/text/file-name.ts';

/** Bytes. Longer texts are only shown: an editor would be slow with them. */
export const longestEditableFile = 500_000;

const markdownEndings = new Set(['md', 'markdown', 'mdown', 'mkd']);
const textEndings = new Set([
  ...markdownEndings,
  ...'txt text log csv tsv json jsonl yaml yml toml ini cfg conf env xml html htm css'.split(' '),
  ...'js mjs cjs jsx ts tsx py rb php java kt swift go rs c h cpp hpp cs sh bash sql'.split(' '),
  ...'rst tex srt vtt diff patch gitignore dockerfile makefile readme license'.split(' '),
]);

export function isTextFileName(name: string): boolean {
  return textEndings.has(fileKindFromName(name));
}

/** Such a text is edited as it will look. */
export function isMarkdownFileName(name: string): boolean {
  return markdownEndings.has(fileKindFromName(name));
}
