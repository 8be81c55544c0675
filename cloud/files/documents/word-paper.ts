import { readPictureSize } from '../../assistant/uploads/picture-size.ts';
import { readRichText, splitPictures } from '../../assistant/uploads/read-rich-text.ts';
import type { Paper } from './paper.ts';
import { readWordFile, type WordBlock } from './read-word-file.ts';
import { type LineFont, type WrittenPage, wrapText, writtenPaper } from './written-paper.ts';

/** Points: a sheet of A4. */
const [width, height, margin] = [595, 842, 64];
/** Points, between the columns of a table. */
const gutter = 12;
/** Points by which each level of a list stands in. */
const indent = 18;

/** A Word file, plainly: headings, paragraphs, lists, simple tables and pictures. */
export async function openWordFile(bytes: Uint8Array): Promise<Paper> {
  return paperOf(await readWordFile(bytes, { withPictures: true }));
}

/** The words and pictures of a document in the Rich Text Format, with the cells of its tables beside each other. */
export function openRichText(bytes: Uint8Array): Paper {
  const pictures: Uint8Array[] = [];
  const lines = readRichText(bytes, pictures).split('\n');
  return paperOf(
    lines.flatMap((line): WordBlock[] => {
      const { words, places } = splitPictures(line);
      const shown = places.flatMap((place) => pictures[place] ?? []);
      const block = toBlock(words);
      return [
        ...(words.trim() || shown.length === 0 ? [block] : []),
        ...shown.map((picture): WordBlock => ({ kind: 'picture', bytes: picture })),
      ];
    }),
  );
}

/** "1." and "•" before a tab begin an entry of a list, whose words need the room beside them. */
const entry = /^\s*([^\s\p{L}\p{N}]|\(?[\p{L}\p{N}]{1,3}[.)])\t([^\t]+)$/u;

function toBlock(line: string): WordBlock {
  const [, sign, text] = entry.exec(line) ?? [];
  if (sign && text) return { kind: 'entry', level: 1, sign, text };
  const cells = line.split('\t').map((cell) => ({ text: cell, columns: 1 }));
  return cells.length > 1
    ? { kind: 'row', isHead: false, cells }
    : { kind: 'paragraph', text: line };
}

function paperOf(blocks: readonly WordBlock[]): Paper {
  return writtenPaper({
    width,
    height,
    margin,
    pages: layOut(blocks),
    colors: { background: '#ffffff', title: '#103c4d', text: '#23292b' },
  });
}

/** Points for each pixel of a picture. */
const usualScale = 0.75;

/** Sizes of headings, from the first level on. */
const headingSizes = [22, 17, 14, 12];

function layOut(blocks: readonly WordBlock[]): WrittenPage[] {
  let page: Required<WrittenPage> = { lines: [], rules: [], pictures: [] };
  const pages = [page];
  let y = margin;
  const beginPage = () => {
    page = { lines: [], rules: [], pictures: [] };
    pages.push(page);
    y = margin;
  };
  const advance = (length: number) => {
    if (y > margin && y + length > height - margin) beginPage();
    y += length;
  };
  /** Columns beside each other, each with its lines. */
  const write = (columns: readonly Column[], font: LineFont, size: number) => {
    const count = Math.max(...columns.map(({ lines }) => lines.length));
    for (let row = 0; row < count; row += 1) {
      advance(size * 1.45);
      for (const { x, lines } of columns) {
        const text = lines[row];
        if (text) page.lines.push({ text, font, size, x, y });
      }
    }
  };
  const free = width - 2 * margin;

  for (const block of blocks) {
    if (block.kind === 'break') {
      if (y > margin) beginPage();
      continue;
    }
    if (block.kind === 'picture') {
      const size = readPictureSize(block.bytes);
      if (!size?.width || !size.height) continue;
      const room = [free / size.width, (height - 2 * margin) / size.height];
      const scale = Math.min(usualScale, ...room);
      const place = { width: size.width * scale, height: size.height * scale };
      advance(place.height);
      page.pictures.push({ bytes: block.bytes, x: margin, y: y - place.height, ...place });
      advance(8);
      continue;
    }
    if (block.kind === 'row') {
      const share = free / block.cells.reduce((count, { columns }) => count + columns, 0);
      const font = block.isHead ? 'title' : 'text';
      let x = margin;
      const columns = block.cells.map(({ text, columns: count }) => {
        const column = { x, lines: linesOf(text, font, 10, count * share - gutter) };
        x += count * share;
        return column;
      });
      write(columns, font, 10);
      advance(5);
      page.rules.push(y);
      continue;
    }
    const isHeading = block.kind === 'heading';
    const font = isHeading ? 'title' : 'text';
    const size = isHeading ? (headingSizes[block.level - 1] ?? 12) : 11;
    if (isHeading && page.lines.length > 0) advance(size * 0.8);
    const inset = block.kind === 'entry' ? block.level * indent : 0;
    // "4.2.1" needs more room than there is beside the text.
    const isWide = block.kind === 'entry' && block.sign.length > 3;
    const text = isWide ? `${block.sign} ${block.text}` : block.text;
    const lines = linesOf(text, font, size, free - inset);
    const sign =
      block.kind === 'entry' && !isWide
        ? [{ x: margin + inset - indent, lines: [block.sign] }]
        : [];
    write([...sign, { x: margin + inset, lines }], font, size);
    // Lines that are closer go on as one when somebody copies them.
    advance(size * (block.kind === 'entry' ? 0.42 : 0.5));
  }
  return pages;
}

interface Column {
  x: number;
  lines: readonly string[];
}

function linesOf(text: string, font: LineFont, size: number, room: number): string[] {
  return text.split('\n').flatMap((part) => wrapText(part, { font, size }, room));
}
