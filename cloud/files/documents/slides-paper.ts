import { readPresentation } from '../../assistant/uploads/read-presentation.ts';
import type { Paper } from './paper.ts';
import { type WrittenLine, wrapText, writtenPaper } from './written-paper.ts';

const [width, height, margin] = [960, 540, 64];

/** Between the columns of a table. */
const gutter = 16;

/** The words of a presentation, plainly: the title of a slide large, the others below. */
export function openSlides(bytes: Uint8Array): Paper {
  const slides = readPresentation(bytes);
  const shown = slides.filter(({ isHidden }) => !isHidden);
  return writtenPaper({
    width,
    height,
    margin,
    // Who has hidden all of them still wants to see something.
    pages: (shown.length > 0 ? shown : slides).map(({ text }) => ({ lines: layOutWhole(text) })),
    colors: { background: '#fbf9f2', title: '#103c4d', text: '#33505c' },
  });
}

/** As large as there is room for all of it. */
function layOutWhole(text: string): WrittenLine[] {
  for (let scale = 1; ; scale *= 0.9) {
    const lines = layOut(text, scale);
    if (scale < smallest || lines.every(({ y }) => y <= height - margin / 2)) return lines;
  }
}

/** Of the usual size. Smaller letters are none. */
const smallest = 0.1;

function layOut(text: string, scale: number): WrittenLine[] {
  const lines: WrittenLine[] = [];
  let y = margin;
  for (const [index, paragraph] of text.split('\n').entries()) {
    const isTitle = index === 0 && !paragraph.includes('\t');
    const font = isTitle ? 'title' : 'text';
    const size = (isTitle ? 42 : 24) * scale;
    const cells = paragraph.split('\t');
    const share = (width - 2 * margin) / cells.length;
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
