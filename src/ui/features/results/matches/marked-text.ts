/** A piece of a text that says whether it is what the user was looking for. */
export interface TextPiece {
  text: string;
  isMatch: boolean;
}

/** Texts of the search have the matching words in "em" tags. An open one lasts to the end. */
export function splitAtMarks(text: string): TextPiece[] {
  let isMatch = false;
  return text.split(/(<\/?em>)/).flatMap((piece) => {
    if (piece === '<em>' || piece === '</em>') {
      isMatch = piece === '<em>';
      return [];
    }
    return piece ? [{ text: piece, isMatch }] : [];
  });
}

/** The text as it reads, without the marks. */
export function withoutMarks(text: string): string {
  const pieces = splitAtMarks(text).map((piece) => piece.text);
  return decodeEntities(pieces.join(''));
}

/** What the search has found in these texts, each once, in lower case. */
export function extractHighlightTerms(texts: readonly string[]): string[] {
  const terms = texts.flatMap(splitAtMarks).filter(({ isMatch }) => isMatch);
  return [...new Set(terms.map(({ text }) => text.toLowerCase()))];
}

/** The search sends characters of its texts as HTML writes them. Anything else stays as it is. */
export function decodeEntities(text: string): string {
  return text.replace(/&#?\w+;/g, (entity) => htmlEntityTable[entity] ?? entity);
}

const htmlEntityTable: Readonly<Record<string, string>> = {
  '&amp;': '&',
  '&lt;': '<',
  '&gt;': '>',
  '&quot;': '"',
  '&apos;': "'",
  '&nbsp;': ' ',
  '&rsquo;': '\u2019',
  '&lsquo;': '\u2018',
  '&rdquo;': '\u201d',
  '&ldquo;': '\u201c',
  '&mdash;': '\u2014',
  '&ndash;': '\u2013',
  '&hellip;': '\u2026',
};
