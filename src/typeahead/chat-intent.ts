/**
 * Whether the text reads like something for the assistant rather than like words to search for:
 * a question, a request, or a whole sentence.
 */
export function isChatIntentQuery(text: string): boolean {
  const query = text.trim().toLowerCase();
  if (!query || query.startsWith('/')) return false;
  if (/[?？]$/.test(query) || query.includes('\n')) return true;
  // Questions and requests are told by their end there, and no blanks part the words.
  if (/[\p{Script=Hiragana}\p{Script=Katakana}]/u.test(query)) return japaneseEnding.test(query);
  const words = query.split(/\s+/);
  if (words.length >= wordsOfSentence) return true;
  const [first = ''] = (words[0] ?? '').split(/[’'-]/);
  return words.length >= 3 && openingWords.has(first);
}

/** Nobody searches for so many words. */
const wordsOfSentence = 9;

const openingWords: ReadonlySet<string> = new Set(
  [
    'what who whom whose when where why which how is are was were do does did can could should',
    'would will explain summarize summarise compare write draft create make tell show list give',
    'help translate rewrite describe prepare catch recap',
    'qui que qu quoi quel quelle quels quelles où quand comment pourquoi combien est peux pouvez',
    'expliquez explique résumez résume comparez écrivez écris rédigez rédige créez crée dites dis',
    'montrez montre énumérez donnez donne aidez aide traduisez traduis décrivez décris préparez',
    'prépare récapitulez racontez trouvez',
  ].flatMap((line) => line.split(' ')),
);

const japaneseEnding =
  /(か|ください|下さい|教えて|まとめて|書いて|作って|して|ほしい|たい)[。！!]?$/;
