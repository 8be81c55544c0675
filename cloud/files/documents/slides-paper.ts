import { readPictureSize } from '../../assistant/uploads/picture-size.ts';
import { readPresentation } from '../../assistant/uploads/read-presentation.ts';
import { unpack } from '../unpack.ts';
import type { Paper } from './paper.ts';
import { type WrittenLine, type WrittenPage, wrapText, writtenPaper } from './written-paper.ts';

const [width, height, margin] = [960, 540, 64];

/** Between the columns of a table, and around pictures. */
const gutter = 16;
/** From margin to margin. */
const whole = width - 2 * margin;

/** Bytes. A presentation with more pictures is shown without the others. */
const picturesLimit = 90_000_000;

/** A presentation, plainly: the title of a slide large, other words below, and its pictures beside those. */
export function openSlides(bytes: Uint8Array): Paper {
  const slides = readPresentation(bytes);
  const visible = slides.filter(({ isHidden }) => !isHidden);
  // Who has hidden all of them still wants to see something.
  const shown = visible.length > 0 ? visible : slides;
  const wanted = new Set(shown.flatMap(({ pictures }) => pictures));
  let left = picturesLimit;
  const files = unpack(bytes, ({ name, originalSize }) => {
    if (!wanted.has(name) || originalSize > left) return false;
    left -= originalSize;
    return true;
  });
  return writtenPaper({
    width,
    height,
    margin,
    pages: shown.map(({ text, pictures }) =>
      layOutSlide(
        text,
        pictures.flatMap((name) => files[name] ?? []),
      ),
    ),
    colors: { background: '#fbf9f2', title: '#103c4d', text: '#33505c' },
  });
}

function layOutSlide(text: string, pictures: readonly Uint8Array[]): WrittenPage {
  const known = pictures.flatMap((bytes) => {
    const size = readPictureSize(bytes);
    return size?.width && size.height ? { bytes, width: size.width, height: size.height } : [];
  });
  if (known.length === 0) return { lines: layOutWhole(text, whole) };
  const isTitleAlone = !text.includes('\n');
  const lines = layOutWhole(text, isTitleAlone ? whole : (whole - gutter) / 2);
  const left = isTitleAlone ? margin : margin + (whole + gutter) / 2;
  const titleEnd = lines.findLast(({ font }) => font === 'title')?.y ?? margin / 2;
  const top = titleEnd + gutter;
  const across = Math.ceil(Math.sqrt(known.length));
  const room = {
    width: (width - margin - left) / across,
    height: (height - margin / 2 - top) / Math.ceil(known.length / across),
  };
  return {
    lines,
    pictures: known.map(({ bytes, ...size }, place) => {
      const scale = Math.min(
        Math.max(1, room.width - gutter) / size.width,
        Math.max(1, room.height - gutter) / size.height,
      );
      return {
        bytes,
        x: left + (place % across) * room.width,
        y: top + Math.floor(place / across) * room.height,
        width: size.width * scale,
        height: size.height * scale,
      };
    }),
  };
}

/** As large as there is room for all of it. */
function layOutWhole(text: string, room: number): WrittenLine[] {
  for (let scale = 1; ; scale *= 0.9) {
    const lines = layOut(text, scale, room);
    if (scale < smallest || lines.every(({ y }) => y <= height - margin / 2)) return lines;
  }
}

/** Of the usual size. Smaller letters are none. */
const smallest = 0.1;

/** @param free how wide the words below the title may be */
function layOut(text: string, scale: number, free: number): WrittenLine[] {
  const lines: WrittenLine[] = [];
  let y = margin;
  for (const [index, paragraph] of text.split('\n').entries()) {
    const isTitle = index === 0 && !paragraph.includes('\t');
    const font = isTitle ? 'title' : 'text';
    const size = (isTitle ? 42 : 24) * scale;
    const cells = paragraph.split('\t');
    const share = (isTitle ? whole : free) / cells.length;
    const room = cells.length > 1 ? share - gutter : share;
    const columns = cells.map((cell) => wrapText(cell, { font, size }, room));
    for (const [column, parts] of columns.entries()) {
      for (const [line, part] of parts.entries()) {
        const x = margin + column * share;
        if (part) lines.push({ text: part, font, size, x, y: y + (line + 1) * size * 1.25 });
      }
    }
    y += Math.max(...columns.map(({ length }) => length)) * size * 1.25;
    y += (isTitle ? 28 : 12) * scale;
  }
  return lines;
}
