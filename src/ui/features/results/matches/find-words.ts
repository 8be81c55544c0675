import { escapePattern } from '#runtime/text/escape-pattern.ts';
import { foldText, foldWithPlaces } from '#typeahead/matching/folded-text.ts';
import { tokenizeForMatch } from '#typeahead/matching/fuzzy-words.ts';
import type { TextPiece } from './marked-text.ts';

/** A place in a text, from its first character to that after its last. */
export interface Chunk {
  start: number;
  end: number;
}

export type ChunkFinder = (text: string) => Chunk[];

/** Letters of languages that put no spaces between words. */
const unspaced =
  /[\p{scx=Han}\p{scx=Hira}\p{scx=Kana}\p{scx=Thai}\p{scx=Laoo}\p{scx=Khmr}\p{scx=Mymr}]/u;

/**
 * Finds the query's words where they stand as whole words: "plan" is none in "planning". Words of
 * languages that don't separate them are found anywhere.
 */
export function makeWordChunkFinder(query: string): ChunkFinder {
  const words = new Set(tokenizeForMatch(foldText(query)));
  if (words.size === 0) return () => [];
  const findWithin = findTexts([...words].filter((word) => unspaced.test(word)));
  return (text) =>
    [...text.matchAll(/[\p{L}\p{N}]+/gu)].flatMap((match) => {
      const chunk = toChunk(match);
      if (words.has(foldText(match[0]))) return [chunk];
      return findWithin(match[0]).map(({ start, end }) => ({
        start: chunk.start + start,
        end: chunk.start + end,
      }));
    });
}

/** Finds these texts anywhere, also within words. */
export function findTexts(texts: readonly string[]): ChunkFinder {
  const patterns = texts
    // Nobody types more, but things are pasted.
    .map((text) => escapePattern(foldText(text.slice(0, 250))))
    .filter(Boolean)
    .sort((one, other) => other.length - one.length);
  if (patterns.length === 0) return () => [];
  const pattern = new RegExp(patterns.join('|'), 'g');
  return (text) => {
    const { folded, placeOf } = foldWithPlaces(text);
    return [...folded.matchAll(pattern)]
      .map(toChunk)
      .map(({ start, end }) => ({ start: placeOf(start), end: placeOf(end) }));
  };
}

function toChunk({ 0: found, index }: RegExpExecArray): Chunk {
  return { start: index, end: index + found.length };
}

/** The whole text, cut where something found begins or ends. */
export function cutIntoPieces(text: string, find: ChunkFinder): TextPiece[] {
  const pieces: TextPiece[] = [];
  let at = 0;
  for (const { start, end } of find(text)) {
    if (start > at) pieces.push({ text: text.slice(at, start), isMatch: false });
    pieces.push({ text: text.slice(start, end), isMatch: true });
    at = end;
  }
  if (at < text.length) pieces.push({ text: text.slice(at), isMatch: false });
  return pieces;
}
