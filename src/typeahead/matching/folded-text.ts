/** Letters that many keyboards lack, and what people type instead. */
const typedInstead: Readonly<Record<string, string>> = {
  ß: 'ss',
  œ: 'oe',
  æ: 'ae',
  ø: 'o',
  ł: 'l',
  đ: 'd',
  ı: 'i',
};

/**
 * A text without what people don't type when they look for it: capitals, accents, wide letters. The indexes
 * of this machine hold folded texts: whoever changes this gives them new versions.
 */
export function foldText(text: string): string {
  if (isPlain(text)) return text.toLowerCase();
  return text
    .normalize('NFKD')
    .replaceAll(/\p{M}/gu, '')
    .toLowerCase()
    .replaceAll(/[ßœæøłđı]/g, (letter) => typedInstead[letter] ?? letter);
}

/** Most texts are. Looked at letter by letter this is quicker than to fold them. */
function isPlain(text: string): boolean {
  for (let i = 0; i < text.length; i++) if (text.charCodeAt(i) > 0x7f) return false;
  return true;
}

/**
 * The folded text, and where each of its letters stands in the text itself. The place after the last
 * one is that after the text.
 */
export function foldWithPlaces(text: string): { folded: string; placeOf: (at: number) => number } {
  if (isPlain(text)) return { folded: text.toLowerCase(), placeOf: (at) => at };
  const places: number[] = [];
  let folded = '';
  let place = 0;
  for (const letter of text) {
    const plain = foldText(letter);
    folded += plain;
    for (let i = 0; i < plain.length; i++) places.push(place);
    place += letter.length;
  }
  places.push(text.length);
  return { folded, placeOf: (at) => places[at] ?? text.length };
}

/** Languages that part no words: there each character is one for the index. */
const wordlessScripts = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}]/gu;

/** The text as the index of contents reads it. */
export function textForIndex(text: string): string {
  return foldText(text).replaceAll(wordlessScripts, ' $& ');
}
