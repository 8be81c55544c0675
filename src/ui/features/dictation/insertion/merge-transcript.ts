/** The text with what was said at a place of it, and where the caret then stands. */
export function mergeTranscript(
  text: string,
  transcript: string,
  position = text.length,
): { text: string; caret: number } {
  const said = transcript.trim();
  const before = text.slice(0, position);
  const after = text.slice(position);
  if (!said) return { text, caret: before.length };
  const start = before + gapBetween(before, said) + said;
  return { text: start + gapBetween(said, after) + after, caret: start.length };
}

/** Languages of these scripts put no blanks between words. */
const unspaced = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}、。！？]/u;

function gapBetween(left: string, right: string): string {
  const [last = ''] = left.match(/.$/su) ?? [];
  const [first = ''] = right.match(/^./su) ?? [];
  if (!/[^\s(“"'-]/u.test(last) || !/[^\s.,;:!?)”"'-]/u.test(first)) return '';
  return unspaced.test(last) || unspaced.test(first) ? '' : ' ';
}
