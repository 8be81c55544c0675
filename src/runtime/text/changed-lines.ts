/** Says of each line, by its index, whether only one of the texts has it: then it is 1. */
export interface ChangedLines {
  removed: Uint8Array;
  added: Uint8Array;
}

/**
 * Changes from each end of a part within which the fewest are found. Parts that differ more get a right
 * answer too, but not always the shortest: the time would grow with the square of the changes.
 */
const thoroughChanges = 500;

/**
 * The fewest lines to remove and to add to get from one text to the other (Myers' algorithm, from both ends
 * at once, so that memory grows only with the texts).
 */
export function findChangedLines(
  oldLines: readonly string[],
  newLines: readonly string[],
): ChangedLines {
  const removed = new Uint8Array(oldLines.length);
  const added = new Uint8Array(newLines.length);
  // Lines that the other text doesn't have at all need no search.
  const oldIndexes = indexesOfShared(oldLines, new Set(newLines), removed);
  const newIndexes = indexesOfShared(newLines, new Set(oldLines), added);
  const numbers = new Map<string, number>();
  const toNumber = (line = '') => {
    const number = numbers.get(line) ?? numbers.size;
    numbers.set(line, number);
    return number;
  };
  const from = Int32Array.from(oldIndexes, (index) => toNumber(oldLines[index]));
  const to = Int32Array.from(newIndexes, (index) => toNumber(newLines[index]));
  const search = new MiddleSearch(from, to);

  // A list in place of recursion: its depth would grow with the texts.
  const parts: Part[] = [{ x: 0, xEnd: from.length, y: 0, yEnd: to.length }];
  for (let part = parts.pop(); part; part = parts.pop()) {
    let { x, xEnd, y, yEnd } = part;
    while (x < xEnd && y < yEnd && from[x] === to[y]) {
      x += 1;
      y += 1;
    }
    while (x < xEnd && y < yEnd && from[xEnd - 1] === to[yEnd - 1]) {
      xEnd -= 1;
      yEnd -= 1;
    }
    if (x === xEnd || y === yEnd) {
      for (const index of oldIndexes.slice(x, xEnd)) removed[index] = 1;
      for (const index of newIndexes.slice(y, yEnd)) added[index] = 1;
    } else {
      const middle = search.find({ x, xEnd, y, yEnd });
      parts.push({ x, xEnd: middle.x, y, yEnd: middle.y });
      parts.push({ x: middle.x, xEnd, y: middle.y, yEnd });
    }
  }
  return { removed, added };
}

function indexesOfShared(
  lines: readonly string[],
  others: ReadonlySet<string>,
  changed: Uint8Array,
): number[] {
  const shared: number[] = [];
  for (const [index, line] of lines.entries()) {
    if (others.has(line)) shared.push(index);
    else changed[index] = 1;
  }
  return shared;
}

/** A piece of the old text, and the piece of the new one that it became. */
interface Part {
  x: number;
  xEnd: number;
  y: number;
  yEnd: number;
}

/** Finds a point through which a shortest way from the beginning of a part to its end goes. */
class MiddleSearch {
  readonly #from: Int32Array;
  readonly #to: Int32Array;
  /** How far one gets from the beginning, and from the end, on each diagonal `x - y`. */
  readonly #forward: Int32Array;
  readonly #backward: Int32Array;
  /** Diagonals may be negative. */
  readonly #zero: number;

  constructor(from: Int32Array, to: Int32Array) {
    this.#from = from;
    this.#to = to;
    this.#zero = to.length + 1;
    this.#forward = new Int32Array(from.length + to.length + 3);
    this.#backward = new Int32Array(from.length + to.length + 3);
  }

  /** The part isn't empty, and both its first and its last lines differ. */
  find({ x, xEnd, y, yEnd }: Part): { x: number; y: number } {
    const width = xEnd - x;
    const height = yEnd - y;
    const difference = width - height;
    const isOdd = difference % 2 !== 0;
    const isSameAhead = (dx: number, dy: number) => this.#from[x + dx] === this.#to[y + dy];
    const isSameBehind = (dx: number, dy: number) =>
      this.#from[xEnd - 1 - dx] === this.#to[yEnd - 1 - dy];
    for (let changes = 0; ; changes += 1) {
      // Beyond these diagonals lies nothing of the part.
      const lowest = -changes + 2 * Math.max(0, changes - height);
      const highest = changes - 2 * Math.max(0, changes - width);
      let furthest = { x, y };
      for (let diagonal = lowest; diagonal <= highest; diagonal += 2) {
        const dx = this.#go(this.#forward, { diagonal, changes, width, height }, isSameAhead);
        const opposite = difference - diagonal;
        const isMet = isOdd && Math.abs(opposite) < changes;
        if (isMet && dx + this.#reached(this.#backward, opposite) >= width) {
          return { x: x + dx, y: y + dx - diagonal };
        }
        if (x + y + 2 * dx - diagonal > furthest.x + furthest.y) {
          furthest = { x: x + dx, y: y + dx - diagonal };
        }
      }
      if (changes === thoroughChanges) return furthest;
      for (let diagonal = lowest; diagonal <= highest; diagonal += 2) {
        const dx = this.#go(this.#backward, { diagonal, changes, width, height }, isSameBehind);
        const opposite = difference - diagonal;
        const isMet = !isOdd && Math.abs(opposite) <= changes;
        if (isMet && dx + this.#reached(this.#forward, opposite) >= width) {
          return { x: xEnd - dx, y: yEnd - dx + diagonal };
        }
      }
    }
  }

  /** One change further than before, then on as long as the lines are the same. */
  #go(
    reached: Int32Array,
    {
      diagonal,
      changes,
      width,
      height,
    }: Record<'diagonal' | 'changes' | 'width' | 'height', number>,
    isSame: (dx: number, dy: number) => boolean,
  ): number {
    const before = this.#reached(reached, diagonal - 1) + 1;
    const beside = this.#reached(reached, diagonal + 1);
    let dx = diagonal === -changes || (diagonal !== changes && before <= beside) ? beside : before;
    if (changes === 0) dx = 0;
    while (dx < width && dx - diagonal < height && isSame(dx, dx - diagonal)) dx += 1;
    reached[this.#zero + diagonal] = dx;
    return dx;
  }

  #reached(reached: Int32Array, diagonal: number): number {
    return reached[this.#zero + diagonal] ?? 0;
  }
}
