/** By size: how many blocks the words of data are dealt to, with how many of each, and checks for each. */
const sizes = [
  { modules: 25, blocks: 1, words: 28, checks: 16 },
  { modules: 29, blocks: 1, words: 44, checks: 26 },
  { modules: 33, blocks: 2, words: 32, checks: 18 },
  { modules: 37, blocks: 2, words: 43, checks: 24 },
  { modules: 41, blocks: 4, words: 27, checks: 16 },
];

/** Mode and length before the text take a word and a half, the end of it the rest of the second. */
const framingWords = 2;

/** Level "M" and the first mask, as every code says them about itself. */
const format = 0b101010000010010;

/**
 * The dark modules of a QR code, by row and column, that survives damage to a seventh of it. Takes texts
 * of up to 106 bytes, such as addresses.
 */
export function createQrCode(text: string): readonly (readonly boolean[])[] {
  const bytes = new TextEncoder().encode(text);
  const size = sizes.find(({ blocks, words }) => bytes.length + framingWords <= blocks * words);
  if (!size) throw new RangeError('The text is too long for a QR code');
  const { modules: count } = size;
  const modules = Array.from({ length: count }, () => Array<boolean | undefined>(count));
  const set = (x: number, y: number, isDark: boolean) => {
    const row = modules[y];
    if (row && x >= 0 && x < count) row[x] = isDark;
  };
  drawFixedParts(count, set);

  const words = addChecks(frame(bytes, size.blocks * size.words), size);
  let next = 0;
  for (const [x, y] of path(count)) {
    if (modules[y]?.[x] !== undefined) continue;
    const bit = ((words[next >> 3] ?? 0) >> (7 - (next & 7))) & 1;
    next += 1;
    // The mask keeps large areas from having one colour.
    set(x, y, (bit === 1) !== ((x + y) % 2 === 0));
  }
  return modules.map((row) => Array.from(row, Boolean));
}

type SetModule = (x: number, y: number, isDark: boolean) => void;

/** What readers find the code by, and what it says about itself. */
function drawFixedParts(count: number, set: SetModule): void {
  for (let at = 0; at < count; at += 1) {
    set(6, at, at % 2 === 0);
    set(at, 6, at % 2 === 0);
  }
  const drawSquares = (
    centerX: number,
    centerY: number,
    radius: number,
    light: readonly number[],
  ) => {
    for (let y = -radius; y <= radius; y += 1) {
      for (let x = -radius; x <= radius; x += 1) {
        set(centerX + x, centerY + y, !light.includes(Math.max(Math.abs(x), Math.abs(y))));
      }
    }
  };
  for (const [x, y] of [
    [3, 3],
    [count - 4, 3],
    [3, count - 4],
  ] as const) {
    drawSquares(x, y, 4, [2, 4]);
  }
  drawSquares(count - 7, count - 7, 2, [1]);

  for (let index = 0; index < 15; index += 1) {
    const isDark = ((format >> index) & 1) === 1;
    // Once around the first corner, once along the other two.
    if (index < 8) {
      set(8, index + (index > 5 ? 1 : 0), isDark);
      set(count - 1 - index, 8, isDark);
    } else {
      set(index === 8 ? 7 : 14 - index, 8, isDark);
      set(8, count - 15 + index, isDark);
    }
  }
  set(8, count - 8, true);
}

/** From the lower right corner up and down, two columns at a time, past the dotted one. */
function* path(count: number): Generator<readonly [x: number, y: number]> {
  let isUpward = true;
  for (let right = count - 1; right > 0; right -= 2) {
    if (right === 6) right -= 1;
    for (let step = 0; step < count; step += 1) {
      const y = isUpward ? count - 1 - step : step;
      yield [right, y];
      yield [right - 1, y];
    }
    isUpward = !isUpward;
  }
}

/** The text as bytes, with its length before it, filled up to the number of words. */
function frame(bytes: Uint8Array, count: number): number[] {
  // The head shifts everything by half a word.
  const nibbles = [4, bytes.length >> 4, bytes.length & 15];
  for (const byte of bytes) nibbles.push(byte >> 4, byte & 15);
  nibbles.push(0);
  const words = [];
  for (let at = 0; at < nibbles.length; at += 2) {
    words.push(((nibbles[at] ?? 0) << 4) | (nibbles[at + 1] ?? 0));
  }
  for (let filler = 0; words.length < count; filler += 1) words.push(filler % 2 ? 0x11 : 0xec);
  return words;
}

/** Deals the words to their blocks and gives them in turn, then the checks of the blocks in turn. */
function addChecks(
  words: readonly number[],
  { blocks: count, words: length, checks }: (typeof sizes)[number],
): number[] {
  const blocks = Array.from({ length: count }, (_, index) =>
    words.slice(index * length, (index + 1) * length),
  );
  const divisor = createDivisor(checks);
  const inTurn = (lists: readonly (readonly number[])[]) =>
    (lists[0] ?? []).flatMap((_, index) => lists.map((list) => list[index] ?? 0));
  return [...inTurn(blocks), ...inTurn(blocks.map((block) => remainder(block, divisor)))];
}

/** The polynomial with the first powers of two as its roots, without its leading one. */
function createDivisor(degree: number): number[] {
  const divisor = Array<number>(degree).fill(0);
  divisor[degree - 1] = 1;
  let root = 1;
  for (let step = 0; step < degree; step += 1) {
    for (let at = 0; at < degree; at += 1) {
      divisor[at] = multiply(divisor[at] ?? 0, root) ^ (divisor[at + 1] ?? 0);
    }
    root = multiply(root, 2);
  }
  return divisor;
}

function remainder(block: readonly number[], divisor: readonly number[]): number[] {
  const rest = divisor.map(() => 0);
  for (const word of block) {
    const factor = word ^ (rest.shift() ?? 0);
    rest.push(0);
    divisor.forEach((value, at) => {
      rest[at] = (rest[at] ?? 0) ^ multiply(value, factor);
    });
  }
  return rest;
}

/** In the field of 256 elements in which such codes count. */
function multiply(a: number, b: number): number {
  let product = 0;
  for (let bit = 7; bit >= 0; bit -= 1) {
    product = (product << 1) ^ (product >> 7 ? 0x11d : 0);
    if ((b >> bit) & 1) product ^= a;
  }
  return product;
}
