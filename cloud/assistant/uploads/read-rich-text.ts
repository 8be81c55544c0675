/** Groups that hold no words of the text, by the control word that begins them. */
const silentGroups =
  /^\\(?:fonttbl|colortbl|stylesheet|info|pict|object|header|footer|listtable|listoverridetable|generator|themedata|datastore|\*)/;

const characters: Readonly<Record<string, string>> = {
  par: '\n',
  line: '\n',
  row: '\n',
  sect: '\n',
  page: '\n',
  tab: '\t',
  cell: '\t',
  emdash: '—',
  endash: '–',
  bullet: '•',
  lquote: '‘',
  rquote: '’',
  ldblquote: '“',
  rdblquote: '”',
};

const western = new TextDecoder('windows-1252');

/** The words of a document in the Rich Text Format. */
export function readRichText(file: Uint8Array): string {
  const source = western.decode(file);
  /** For each open group: whether it is left out, and how many characters follow a Unicode one. */
  const groups = [{ isSilent: false, fallback: 1 }];
  let text = '';
  /** Characters to pass over: they stand in for one that was written already. */
  let skipped = 0;
  const write = (character: string) => {
    if (skipped > 0) skipped -= 1;
    else if (!groups.at(-1)?.isSilent) text += character;
  };
  const tokens = /([{}])|\\'([\da-f]{2})|\\([a-z]+)(-?\d+)? ?|\\(.)|[\r\n]+|([^\\{}\r\n])/gis;
  for (const match of source.matchAll(tokens)) {
    const [, brace, code, word, number, symbol, letter] = match;
    const group = groups.at(-1);
    if (brace === '{') {
      const isSilent = silentGroups.test(source.slice(match.index + 1, match.index + 24));
      groups.push({ fallback: group?.fallback ?? 1, isSilent: isSilent || !!group?.isSilent });
    } else if (brace) {
      groups.pop();
      skipped = 0;
    } else if (code) write(western.decode(Uint8Array.of(Number.parseInt(code, 16))));
    else if (word === 'u' && number) {
      skipped = 0;
      // Numbers from 32768 on are written as negative ones.
      write(String.fromCharCode(Number(number) & 0xffff));
      skipped = group?.fallback ?? 1;
    } else if (word === 'uc' && group) group.fallback = Number(number);
    else if (word) {
      const character = characters[word];
      if (character) write(character);
    } else if (symbol) write(symbol === '~' ? ' ' : /[\\{}]/.test(symbol) ? symbol : '');
    else if (letter) write(letter);
  }
  return text.replace(/\t\n/g, '\n').trim();
}
