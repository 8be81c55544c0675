/** Paragraphs, headings, lists and tables. Code stays whole, with its blank lines. */
export function splitParagraphs(draft: string): string[] {
  const parts = draft.trim().split(/(^[ \t]*(`{3,}).*\n(?:.*\n)*?[ \t]*\2`*[ \t]*$)/m);
  return parts.flatMap((part, place) => {
    // Each block of code is followed by the signs that it begins with.
    if (place % 3 === 2) return [];
    if (place % 3 === 1) return [part];
    return part
      .split(/\n{2,}|(?<=^#{1,6} .+)\n/m)
      .map((paragraph) => paragraph.replace(/^\n+|\n+$/g, ''))
      .filter((paragraph) => paragraph.trim());
  });
}

export function isCode(paragraph: string): boolean {
  return /^[ \t]*```/.test(paragraph);
}

export function isListLine(line: string): boolean {
  return /^\s*(?:[-*+]|\d+\.) /.test(line);
}

/** Full stops in them end no sentence. */
const wholes = /`[^`]*`|!?\[[^\]]*\]\([^)]*\)|<[^>]*>/g;
const abbreviations =
  /(?:^|[\s(])(?:Dr|Mr|Mrs|Ms|Prof|St|Jr|Sr|No|Nos|vs|approx|incl|excl|est|max|min|pp?|ca|cf|Fig|Inc|Ltd|Co|e\.g|i\.e|\p{Lu})\.$/u;

/** Whole sentences, also with names such as "Dr. Lee" and with links. */
export function splitSentences(text: string): string[] {
  const masked = text.replace(wholes, (whole) => '_'.repeat(whole.length));
  const sentences: string[] = [];
  let start = 0;
  for (const { 0: space, index } of masked.matchAll(/(?<=[.!?…]["”’)*_]*)\s+(?=\S)/g)) {
    const goesOn = /^\p{Ll}/u.test(masked.slice(index + space.length));
    if (goesOn || abbreviations.test(masked.slice(start, index))) continue;
    sentences.push(text.slice(start, index));
    start = index + space.length;
  }
  return [...sentences, text.slice(start)];
}
