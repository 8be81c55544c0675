import { likeness, vectorSize } from './text-vector.ts';

interface Part {
  id: number;
  document: number;
  idx: number;
}

/** The vectors of all parts side by side in memory, where thousands are compared in a millisecond. */
export class PartVectors {
  #vectors = new Int8Array(vectorSize * 1024);
  readonly #parts: (Part | undefined)[] = [];
  readonly #places = new Map<number, number>();

  get size(): number {
    return this.#places.size;
  }

  add(part: Part, vector: Uint8Array): void {
    const place = this.#parts.length;
    const start = place * vectorSize;
    if (start === this.#vectors.length) {
      const larger = new Int8Array(this.#vectors.length * 2);
      larger.set(this.#vectors);
      this.#vectors = larger;
    }
    this.#vectors.set(new Int8Array(vector.buffer, vector.byteOffset, vectorSize), start);
    this.#parts.push(part);
    this.#places.set(part.id, place);
  }

  /** Removes a part, which leaves a gap until all is loaded again. */
  remove(id: number): void {
    const place = this.#places.get(id);
    if (place === undefined) return;
    this.#parts[place] = undefined;
    this.#places.delete(id);
  }

  /** The parts that get at least this score, the best first, each document with its best part. */
  rank(
    vector: Int8Array,
    scoreOf: (partId: number, likeness: number) => number,
    leastScore: number,
  ): (Part & { score: number })[] {
    const best = new Map<number, Part & { score: number }>();
    for (const [place, part] of this.#parts.entries()) {
      if (!part) continue;
      const score = scoreOf(part.id, likeness(vector, this.#vectors, place * vectorSize));
      if (score < leastScore || score <= (best.get(part.document)?.score ?? 0)) continue;
      best.set(part.document, { ...part, score });
    }
    return [...best.values()].sort((a, b) => b.score - a.score || b.document - a.document);
  }
}
