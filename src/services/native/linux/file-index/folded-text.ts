/** A text without what people don't type when they look for it: capitals, accents, wide letters. */
export function foldText(text: string): string {
  return text.normalize('NFKD').replaceAll(/\p{M}/gu, '').toLowerCase();
}

/** Languages that part no words: there each character is one for the index. */
const wordlessScripts = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}]/gu;

/** The text as the index of contents reads it. */
export function textForIndex(text: string): string {
  return foldText(text).replaceAll(wordlessScripts, ' $& ');
}
