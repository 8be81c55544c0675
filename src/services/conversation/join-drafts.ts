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
  const known = linesOf(`${original}\n${text}`).map(toBeginning).sort();
  const lines = linesOf(other);
  const missing = new Set<string>();
  // Both in their order: a draft may have as many lines as a book.
  let place = 0;
  for (const beginning of lines.map(toBeginning).sort()) {
    while ((known[place] ?? beginning) < beginning) place += 1;
    // Whoever has written on after a line has it.
    if (!known[place]?.startsWith(beginning)) missing.add(beginning);
  }
  return [text.trimEnd(), ...lines.filter((line) => missing.has(toBeginning(line)))].join('\n\n');
}

/** What a line begins with that goes on after this one. */
function toBeginning(line: string): string {
  return `${line.trimEnd()} `;
}

function linesOf(text: string): string[] {
  return text.split('\n').filter((line) => line.trim());
}
