import { joinTexts } from '#runtime/text/merge-lines.ts';

/**
 * Where both have changed the same words, the other one's lines follow at the end: no other place keeps them. Where
 * the other one has written most of it anew, the own ones do, or all that was replaced would be back.
 */
export function joinDrafts(original: string, own: string, other: string): string {
  const { text, isWhole } = joinTexts(original, own, other);
  if (isWhole) return text;
  const ownFirst = addMissing(text, original, other);
  const otherFirst = addMissing(joinTexts(original, other, own).text, original, own);
  return linesOf(otherFirst).length < linesOf(ownFirst).length ? otherFirst : ownFirst;
}

function addMissing(text: string, original: string, other: string): string {
  const known = linesOf(`${original}\n${text}`);
  // Whoever has written on after a line has it.
  const missing = linesOf(other).filter(
    (line) => !known.some((it) => `${it} `.startsWith(`${line.trimEnd()} `)),
  );
  return [text.trimEnd(), ...missing].join('\n\n');
}

function linesOf(text: string): string[] {
  return text.split('\n').filter((line) => line.trim());
}
