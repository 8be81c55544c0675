import { strToU8, zipSync } from 'fflate';
import { readOfficeMarkup } from '#runtime/text/office/office-markup.ts';
import { withMargins } from '#runtime/text/office/word-margins.ts';
import { unpack } from '../unpack.ts';
import { moveSigns, strike, withoutStruck } from './looks-in-text.ts';
import { markChunks, readChunk, writeChunks } from './word-chunks.ts';
import { splitNumber, writeNumbers } from './word-numbers.ts';
import { findWordText, readRelations } from './word-relations.ts';
import { RowBuilder, type WordCell } from './word-row.ts';
import { writeDrawings, writeFormulas } from './word-signs.ts';
import { toPlainMarkup } from './word-wording.ts';

export type WordBlock =
  | { kind: 'heading'; level: number; text: string }
  | { kind: 'paragraph'; text: string }
  /** An entry of a list. The outermost list has the level 1. */
  | { kind: 'entry'; level: number; sign: string; text: string }
  /** Stands below the paragraph or the row that it belongs to. */
  | { kind: 'picture'; bytes: Uint8Array }
  /** What follows begins a page. */
  | { kind: 'break' }
  /** A row of a table. */
  | { kind: 'row'; isHead: boolean; cells: WordCell[] };

/** What is in a Word file, in its order. Lists in tables are plain lines there. */
export async function readWordFile(
  bytes: Uint8Array,
  { withPictures = false } = {},
): Promise<WordBlock[]> {
  const { default: mammoth } = await import('mammoth');
  const pictures: Uint8Array[] = [];
  const convertImage = mammoth.images.imgElement(async (image) => {
    const picture = withPictures && (await image.readAsBuffer().catch(() => undefined));
    return { src: picture ? String(pictures.push(picture) - 1) : '' };
  });
  const { buffer, chunks } = unpackWords(bytes, withPictures);
  const { value } = await mammoth.convertToHtml(
    { buffer },
    { convertImage, styleMap: ["br[type='page'] => hr", 'comment-reference => sup'] },
  );
  const markup = value
    // The way back from a note.
    .replace(/ ?<a href="#\w+-ref-[^"]*">↑<\/a>/g, '')
    // What reviewers say stands below the text, after the sign that it has there.
    .replace(/<dt[^>]*>Comment ([^<]*)<\/dt><dd><p>/g, '<p>$1 ');
  return readBlocks(writeChunks(markup, chunks), pictures);
}

/** The words of a Word file that count, without their looks. Tabs stand between the cells of a table. */
export async function readWordText(bytes: Uint8Array): Promise<string> {
  const blocks = await readWordFile(bytes);
  const text = blocks
    .map((block, place) => {
      if (block.kind === 'picture' || block.kind === 'break') return '';
      if (block.kind !== 'row') return `${block.text}\n\n`;
      const line = block.cells
        .map(({ text, columns }, cell) => {
          // Nothing stands beside a title that goes over all columns.
          const isLast = cell === block.cells.length - 1;
          return text.replace(/\s+/g, ' ') + '\t'.repeat(isLast ? 0 : columns - 1);
        })
        .join('\t');
      return blocks[place + 1]?.kind === 'row' ? `${line}\n` : `${line}\n\n`;
    })
    .join('');
  return withoutStruck(text);
}

/** Bytes. A file with more of them is shown without the others. */
const picturesLimit = 60_000_000;

/** The library unpacks whatever there is, however large. It gets no more than it needs, and that unpacked. */
function unpackWords(bytes: Uint8Array, withPictures: boolean) {
  let left = withPictures ? picturesLimit : 0;
  const parts = unpack(bytes, ({ name, originalSize }) => {
    if (/\.(?:xml|rels|mht|mhtml|html?|txt|rtf)$/i.test(name)) return true;
    if (!/^word\/media\//i.test(name) || originalSize > left) return false;
    left -= originalSize;
    return true;
  });
  const read = (path = '') => readOfficeMarkup(parts[path]);
  const path = findWordText(parts);
  const relations = readRelations(parts, path);
  const ofKind = (kind: string) => relations.find((relation) => relation.kind === kind)?.path;
  const byId = (id: string) => relations.find((relation) => relation.id === id)?.path;
  // A picture that is nowhere would end the reading.
  const text = read(path).replace(/\sr:(?:embed|id|link)="([^"]*)"/g, (reference, id) =>
    byId(id) ? reference : '',
  );
  const chunkPaths: string[] = [];
  if (text) {
    const document = withMargins(text, (id) => read(byId(id)));
    const numbering = read(ofKind('numbering') ?? 'word/numbering.xml');
    const styles = read(ofKind('styles') ?? 'word/styles.xml');
    const numbered = writeNumbers({
      document: writeDrawings(document, (id) => read(byId(id))),
      numbering,
      styles,
    });
    parts[path] = strToU8(writeFormulas(toPlainMarkup(markChunks(numbered, byId, chunkPaths))));
  }
  for (const notes of [ofKind('footnotes'), ofKind('endnotes')]) {
    if (notes) parts[notes] = strToU8(writeFormulas(toPlainMarkup(read(notes))));
  }
  const chunks = chunkPaths.map((chunk) => readChunk(chunk, parts[chunk] ?? new Uint8Array()));
  return { buffer: Buffer.from(zipSync(parts, { level: 0 })), chunks };
}

/** The library writes few elements, each with its end. */
function readBlocks(markup: string, pictures: readonly Uint8Array[]): WordBlock[] {
  const blocks: WordBlock[] = [];
  const lists: { isOrdered: boolean; count: number }[] = [];
  let row: RowBuilder | undefined;
  let covered: number[] = [];
  let cell = '';
  /** Tables around the present place. */
  let depth = 0;
  let text = '';
  let isNewEntry = false;
  let isStruck = false;
  let height: 'sup' | 'sub' | undefined;

  const takeText = () => {
    const { number, words } = splitNumber(text.trim());
    text = '';
    return { number, words, whole: `${number ?? ''} ${words}`.trim() };
  };
  let waiting: WordBlock[] = [];
  const finish = (heading?: number) => {
    finishText(heading);
    blocks.push(...waiting);
    waiting = [];
  };
  const finishText = (heading?: number) => {
    const { number, words, whole } = takeText();
    if (!whole) return;
    const list = lists.at(-1);
    if (heading) blocks.push({ kind: 'heading', level: heading, text: whole });
    else if (!list) blocks.push({ kind: 'paragraph', text: whole });
    else {
      const usual = list.isOrdered ? `${list.count}.` : '•';
      const sign = isNewEntry ? (number ?? usual) : '';
      blocks.push({ kind: 'entry', level: lists.length, sign, text: words });
      isNewEntry = false;
    }
  };

  for (const [tag, end, name = '', words] of markup.matchAll(/<(\/?)(\w+)[^>]*>|([^<]+)/g)) {
    if (words !== undefined) {
      const written = height ? moveSigns(decode(words), height) : decode(words);
      text += isStruck ? strike(written) : written;
    } else if (name === 's') isStruck = !end;
    else if (name === 'sup' || name === 'sub') height = end ? undefined : name;
    else if (name === 'input') text += / checked/.test(tag) ? '☒' : '☐';
    else if (name === 'br') text += '\n';
    else if (name === 'hr') {
      if (row) continue;
      finish();
      blocks.push({ kind: 'break' });
    } else if (name === 'img') {
      const picture = pictures[Number(/ src="(\d+)"/.exec(tag)?.[1])];
      if (picture) waiting.push({ kind: 'picture', bytes: picture });
    } else if (name === 'table') {
      if (depth === 0) finish();
      depth += end ? -1 : 1;
      if (depth === 1 && !end) covered = [];
    } else if (row) {
      const isCell = name === 'td' || name === 'th';
      if (depth > 1) {
        // Tables in cells are lines of the cell, too.
        if (end && isCell) text = `${text.trimEnd()}\t`;
        else if (end && (name === 'tr' || name === 'p')) text = `${text.trimEnd()}\n`;
      } else if (isCell && !end) cell = tag;
      else if (isCell) {
        row.add(takeText().whole, cell);
        row.isHead ||= name === 'th';
      } else if (end && name === 'tr') {
        const cells = row.finish();
        if (cells.length > 0) blocks.push({ kind: 'row', isHead: row.isHead, cells });
        row = undefined;
        finish();
      } else if (end && (name === 'p' || name === 'li')) text += '\n';
    } else if (name === 'tr' && !end) row = new RowBuilder(covered);
    else if (name === 'ul' || name === 'ol') {
      finish();
      if (end) lists.pop();
      else lists.push({ isOrdered: name === 'ol', count: 0 });
    } else if (name === 'li') {
      finish();
      const list = lists.at(-1);
      if (!end && list) list.count += 1;
      isNewEntry = !end;
    } else if (/^h\d$/.test(name) && end) finish(Number(name[1]));
    else if (name === 'p') finish();
  }
  finish();
  return blocks;
}

const signs: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"' };

function decode(text: string): string {
  return text.replace(/&(\w+);/g, (whole, name: string) => signs[name] ?? whole);
}
