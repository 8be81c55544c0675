/** Characters that a snippet shows on each side of a word. */
const surroundings = 60;

/**
 * Pieces of a text around the given words, as markup in which these stand in "em" tags. Words are
 * nothing but letters and digits.
 */
export function highlight(text: string, words: readonly string[]): string {
  if (!text || words.length === 0) return '';
  const pattern = new RegExp(words.join('|'), 'gi');
  const ranges: { start: number; end: number }[] = [];
  for (const { index, 0: word } of text.matchAll(pattern)) {
    const end = index + word.length + surroundings;
    const last = ranges.at(-1);
    if (last && index - surroundings <= last.end) last.end = end;
    else ranges.push({ start: Math.max(0, index - surroundings), end });
  }
  return ranges.map(({ start, end }) => markWords(text.slice(start, end), pattern)).join('... ');
}

function markWords(text: string, pattern: RegExp): string {
  let markup = '';
  let end = 0;
  for (const { index, 0: word } of text.matchAll(pattern)) {
    markup += `${escapeMarkup(text.slice(end, index))}<em>${escapeMarkup(word)}</em>`;
    end = index + word.length;
  }
  return markup + escapeMarkup(text.slice(end));
}

const references: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
};

/** Pages write their own texts: here they stay texts. */
export function escapeMarkup(text: string): string {
  return text.replace(/[&<>"]/g, (character) => references[character] ?? character);
}
