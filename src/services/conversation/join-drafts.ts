import { joinTexts } from '#runtime/text/merge-lines.ts';

/** Where both have changed the same words, the other one's lines follow at the end: no other place keeps them. */
export function joinDrafts(original: string, own: string, other: string): string {
  const { text, isWhole } = joinTexts(original, own, other);
  if (isWhole) return text;
  const lines = `${original}\n${text}`.split('\n');
  const missing = other
    .split('\n')
    // Whoever has written on after a line has it.
    .filter(
      (line) => line.trim() && !lines.some((it) => `${it} `.startsWith(`${line.trimEnd()} `)),
    );
  return [text.trimEnd(), ...missing].join('\n\n');
}
