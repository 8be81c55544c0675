/**
 * Refuses a model that says it has more points than its file has bytes. Readers make room for as many as they
 * are told, which has ended whole windows.
 */
export function checkCounts(bytes: ArrayBuffer, extension: string): void {
  const told = countsIn(bytes, extension);
  if (told.some((count) => count > bytes.byteLength)) throw new Error('The model is incomplete');
}

function countsIn(bytes: ArrayBuffer, extension: string): number[] {
  const begin = (length: number) => new TextDecoder('latin1').decode(bytes.slice(0, length));
  const view = new DataView(bytes);
  switch (extension) {
    case '.ply': {
      const [head = ''] = begin(longestHead).split('end_header');
      return Array.from(head.matchAll(/^element\s+\S+\s+(\S+)/gm), ([, count]) => Number(count));
    }
    case '.stl':
      // Those that are written as text begin so.
      return bytes.byteLength < 84 || begin(16).trimStart().startsWith('solid')
        ? []
        : [view.getUint32(80, true) * 50];
    case '.glb': {
      // After three numbers, parts follow with their length and kind. The first one describes the others.
      const length = bytes.byteLength < 20 ? 0 : view.getUint32(12, true);
      const { accessors } = JSON.parse(new TextDecoder().decode(bytes.slice(20, 20 + length)));
      return Array.isArray(accessors) ? accessors.map(({ count }) => Number(count)) : [];
    }
    default:
      return [];
  }
}

const longestHead = 2 ** 16;
