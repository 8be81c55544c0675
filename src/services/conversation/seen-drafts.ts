import { findChangedLines } from '#runtime/text/changed-lines.ts';
import { toWords } from '#runtime/text/merge-lines.ts';

/** Milliseconds after which no other machine sends a draft any more that it has begun without seeing this one. */
const unseenMs = 10_000;
/** A draft may be as long as a book. */
const mostTexts = 20;

interface SeenDraft {
  text: string;
  /** When it was surely there. Milliseconds, of the clock of this process. */
  sinceMs: number;
}

/**
 * What the cloud has had as the draft of a conversation since it last had words from elsewhere. Another machine that
 * writes now has begun with one of these.
 */
export class SeenDrafts {
  #texts: SeenDraft[] = [];
  /** The one that has last come from elsewhere. */
  #others: string | undefined;

  /** @param text known to every machine that writes now. */
  beginWith(text: string): void {
    if (this.#texts[0]?.text !== text) this.beginAnew(text);
  }

  /** The same where nothing that was sent before counts any more: the assistant may write one draft twice. */
  beginAnew(text: string): void {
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

  /**
   * The one from which another machine has gone on: hardly anything has changed since.
   *
   * @param former it may also have begun with this one.
   */
  findOriginal(theirs: string, former: string | undefined): string {
    const texts = this.#texts.map(({ text }) => text);
    // Whoever brings the same once more hasn't missed what is new here, but doesn't want it.
    const isMeant = theirs === this.#others;
    this.#others = theirs;
    if (isMeant) return texts.at(-1) ?? '';
    const there = toParts(theirs);
    let original = '';
    let fewest = Number.POSITIVE_INFINITY;
    for (const text of former === undefined ? texts : [former, ...texts]) {
      const { removed, added } = findChangedLines(toParts(text), there);
      const differences = count(removed) + count(added);
      // Of two that are as near, the older one loses no words.
      if (differences >= fewest) continue;
      fewest = differences;
      original = text;
    }
    return original;
  }
}

/** Without the spaces: everybody writes as many of them as words. */
function toParts(text: string): string[] {
  return toWords(text).filter((word) => word !== ' ');
}

function count(marks: Uint8Array): number {
  return marks.reduce((sum, mark) => sum + mark, 0);
}
