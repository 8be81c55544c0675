/** Running text: words, bold words and links. */
export type PlainPiece = string | { bold: string } | { link: string; href: string };

export type PlainBlock =
  { kind: 'paragraph'; pieces: PlainPiece[] } | { kind: 'list'; items: PlainPiece[][] };

/**
 * Reads markdown that has nothing but paragraphs, simple lists, bold words and links, as short texts mostly
 * do. Undefined for any text that could mean more: only the whole reader of markdown knows then.
 */
export function readPlainMarkdown(text: string): PlainBlock[] | undefined {
  const lines = text.trimEnd();
  if (unclearAnywhere.test(lines)) return undefined;
  const blocks: PlainBlock[] = [];
  for (const block of lines ? lines.split(/\n{2,}/) : []) {
    const items = block.split('\n- ');
    const isList = block.startsWith('- ');
    // Lists that follow each other are one, with more room between its items.
    if (isList && blocks.at(-1)?.kind === 'list') return undefined;
    const [first = '', ...others] = items;
    const texts = isList ? [first.slice(2), ...others] : [block];
    const read = texts.map(readPieces);
    if (!read.every((pieces) => pieces !== undefined)) return undefined;
    if (isList) blocks.push({ kind: 'list', items: read });
    else blocks.push({ kind: 'paragraph', pieces: read.flat() });
  }
  return blocks;
}

/** Room at the ends of lines, escapes, code, signs by name, addresses of mail and struck words. */
const unclearAnywhere = /^\s|[ \t]\n|\n[ \t]|[\t\r\\`]|&(?:#|\w+;)|\w@\w|~.*\S~/s;

/** What begins another kind of block, at the start of any line. */
const unclearStart = /^(?:[#>=|:~+-]|\*(?!\*)|\d{1,9}[.)]|$)/m;

/** What would have a meaning outside of the marks below. */
const unclearWithin = /[*_[\]]|<[a-z/!?]|https?:\/\/|www\./i;

// Where a letter stands right beside the stars, they may be just stars.
const marks =
  /(?<=^|[\s\p{P}\p{S}])(?<!\*)\*\*(?=\S)(?<bold>[^*]+)(?<=\S)\*\*(?!\*)(?=$|[\s\p{P}\p{S}])|(?<!!)\[(?<link>[^[\]]+)\]\((?<href>https?:\/\/(?:[\w.~:/?#@!$&'+,;=-]|%[\da-f]{2})+)\)/giu;

function readPieces(text: string): PlainPiece[] | undefined {
  if (unclearStart.test(text)) return undefined;
  const pieces: PlainPiece[] = [];
  let end = 0;
  for (const { 0: mark, index, groups = {} } of text.matchAll(marks)) {
    const { bold, link = '', href = '' } = groups;
    pieces.push(text.slice(end, index), bold ? { bold } : { link, href });
    end = index + mark.length;
  }
  pieces.push(text.slice(end));
  const words = pieces.map((piece) =>
    typeof piece === 'string' ? piece : 'bold' in piece ? piece.bold : piece.link,
  );
  return words.some((part) => unclearWithin.test(part)) ? undefined : pieces.filter(Boolean);
}
