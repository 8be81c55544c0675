/**
 * Whether the text reads like something for the assistant rather than like words to search for:
 * a question, a request, or a whole sentence. Only English has its words listed; other languages are
 * told by question marks and length.
 */
export function isChatIntentQuery(text: string): boolean {
  const query = text.trim().toLowerCase();
  if (!query || query.startsWith('/')) return false;
  if (/[?？]$/.test(query) || query.includes('\n')) return true;
  const words = query.split(/\s+/);
  if (words.length >= wordsOfSentence) return true;
  return words.length >= 3 && openingWords.has(words[0] ?? '');
}

/** Nobody searches for so many words. */
const wordsOfSentence = 9;

const openingWords: ReadonlySet<string> = new Set(
  (
    'what who whom whose when where why which how is are was were do does did can could should ' +
    'would will explain summarize summarise compare write draft create make tell show list give ' +
    'help translate rewrite describe prepare catch recap'
  ).split(' '),
);
