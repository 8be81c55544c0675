import { mergeLines } from '#runtime/text/merge-lines.ts';

/**
 * What the user has made of a text that somebody else has changed meanwhile. Nothing of either is lost: where both
 * have changed the same line, both lines stand there for somebody to choose.
 *
 * @param original what the user began with.
 * @param stored what stands there now.
 */
export function joinChanges(original: string, typed: string, stored: string): string {
  if (stored === original || stored === typed) return typed;
  const joined = mergeLines(original, typed, stored).split('\n');
  const known = new Set([...original.split('\n'), ...joined]);
  const lost = stored.split('\n').filter((line) => !known.has(line));
  return [...joined, ...lost].join('\n').trim();
}
