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
  const gapBefore = /[^\s(“"'-]$/.test(before) ? ' ' : '';
  const gapAfter = /^[^\s.,;:!?)”"'-]/.test(after) ? ' ' : '';
  const start = before + gapBefore + said;
  return { text: start + gapAfter + after, caret: start.length };
}
