/** A part of the document's stream, in bytes. */
export interface Range {
  from: number;
  to: number;
}

/** The properties that matter here, by their numbers in the file. */
const kinds = { rowEnd: 0x2417, cells: 0xd608 };
/** Proposed to be deleted, struck once or twice, and hidden. */
const invalid = [0x0800, 0x0837, 0x2a53, 0x083c];

/** What doesn't count any more, or is hidden. It still stands in the text. */
export const findRemoved = (document: Uint8Array, list: Uint8Array): Range[] =>
  findRuns(document, list, 1, (properties) => {
    const found = readProperties(properties);
    return invalid.some((kind) => found.has(kind));
  });

/** The signs that end the rows of tables, which look like those that end cells. */
export const findRowEnds = (document: Uint8Array, list: Uint8Array): Range[] =>
  // A style comes first.
  findRuns(document, list, 13, (properties) =>
    readProperties(properties.subarray(2)).has(kinds.rowEnd),
  );

const pageSize = 512;

/**
 * Pages of the document tell the properties of its parts.
 *
 * @param list names the pages, after the places where their parts begin.
 * @param width bytes that a page has for each part, the first of which says where its properties stand.
 */
function findRuns(
  document: Uint8Array,
  list: Uint8Array,
  width: number,
  isWanted: (properties: Uint8Array) => boolean,
): Range[] {
  const pages = viewOf(list);
  const count = Math.max(0, Math.floor((list.length - 4) / 8));
  const found: Range[] = [];
  for (let index = 0; index < count; index++) {
    const start = (pages.getUint32((count + 1 + index) * 4, true) & 0x3fffff) * pageSize;
    const page = document.subarray(start, start + pageSize);
    if (page.length < pageSize) continue;
    const view = viewOf(page);
    const runs = page[pageSize - 1] ?? 0;
    for (let run = 0; run < runs; run++) {
      const place = (page[(runs + 1) * 4 + run * width] ?? 0) * 2;
      if (place === 0) continue;
      const size = page[place] ?? 0;
      // Those of paragraphs are counted in pairs of bytes, with the number in front or one further on.
      const [from, length] =
        width === 1 ? [1, size] : size > 0 ? [1, size * 2 - 1] : [2, (page[place + 1] ?? 0) * 2];
      if (isWanted(page.subarray(place + from, place + from + length))) {
        found.push({ from: view.getUint32(run * 4, true), to: view.getUint32(run * 4 + 4, true) });
      }
    }
  }
  return found;
}

/** Bytes of a value, by the upper three bits of its property. The sixth tells its length itself. */
const valueSizes = [1, 1, 2, 4, 2, 2, 0, 3];

/** The numbers of those that are set. */
function readProperties(bytes: Uint8Array): Set<number> {
  const view = viewOf(bytes);
  const set = new Set<number>();
  for (let at = 0; at + 2 < bytes.length; ) {
    const kind = view.getUint16(at, true);
    if (bytes[at + 2]) set.add(kind);
    // The cells of a row may need more bytes than one can count.
    const ownSize =
      kind === kinds.cells && at + 4 <= bytes.length
        ? view.getUint16(at + 2, true)
        : (bytes[at + 2] ?? 0);
    at += 2 + (valueSizes[kind >> 13] || 1 + ownSize);
  }
  return set;
}

const viewOf = (bytes: Uint8Array) =>
  new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
