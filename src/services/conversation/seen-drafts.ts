import { toWords } from '#runtime/text/merge-lines.ts';

/** Milliseconds after which no other machine sends a draft any more that it has begun without seeing this one. */
export const unseenMs = 5000;
/** A draft may be as long as a book. */
const mostTexts = 50;

interface SeenDraft {
  text: string;
  /** When it was surely there. Milliseconds, of the clock of this process. */
  sinceMs: number;
}

/** What the cloud has lately had as the draft of a conversation: another machine has begun with one of these. */
export class SeenDrafts {
  #texts: SeenDraft[] = [];

  /** @param text known to every machine that writes now. */
  beginWith(text: string): void {
    if (this.#texts[0]?.text === text) return;
    this.#texts = [{ text, sinceMs: Number.NEGATIVE_INFINITY }];
  }

  add(text: string): void {
    if (this.isLatest(text)) return;
    this.#texts.push({ text, sinceMs: performance.now() });
    if (this.#texts.length > mostTexts) this.#texts.splice(1, 1);
  }

  isLatest(text: string | undefined): boolean {
    return this.#texts.at(-1)?.text === text;
  }

  /**
   * Call it when the latest is still there.
   *
   * @returns the one that every machine knows by now.
   */
  findKnown(): string | undefined {
    const known = this.#texts.findLastIndex(
      ({ sinceMs }) => performance.now() - sinceMs >= unseenMs,
    );
    this.#texts.splice(0, known);
    return this.#texts[0]?.text;
  }

  /** The one from which another machine has gone on: it differs in nothing but what was written there since. */
  findOriginal(theirs: string): string {
    const there = countWords(theirs);
    let original = '';
    let fewest = Number.POSITIVE_INFINITY;
    for (const { text } of this.#texts) {
      const differences = countDifferences(countWords(text), there);
      // Words that both have written are no sign that one has seen the other's.
      if (differences >= fewest) continue;
      fewest = differences;
      original = text;
    }
    return original;
  }
}

/** With line breaks, but without the spaces, of which everybody writes as many as words. */
function countWords(text: string): Map<string, number> {
  const counts = new Map<string, number>();
  for (const word of toWords(text)) {
    if (word !== ' ') counts.set(word, (counts.get(word) ?? 0) + 1);
  }
  return counts;
}

function countDifferences(one: Map<string, number>, other: Map<string, number>): number {
  let differences = 0;
  for (const word of new Set([...one.keys(), ...other.keys()])) {
    differences += Math.abs((one.get(word) ?? 0) - (other.get(word) ?? 0));
  }
  return differences;
}
