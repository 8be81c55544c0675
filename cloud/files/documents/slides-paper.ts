import { readPresentation } from '../../assistant/uploads/read-presentation.ts';
import type { Paper } from './paper.ts';
import { type WrittenLine, wrapText, writtenPaper } from './written-paper.ts';

const [width, height, margin] = [960, 540, 64];

/** The words of a presentation, plainly: its first line large, the others below. */
export function openSlides(bytes: Uint8Array): Paper {
  return writtenPaper({
    width,
    height,
    margin,
    pages: readPresentation(bytes).map((text) => ({ lines: layOut(text) })),
    colors: { background: '#fbf9f2', title: '#103c4d', text: '#33505c' },
  });
}

function layOut(text: string): WrittenLine[] {
  const lines: WrittenLine[] = [];
  let y = margin;
  for (const [index, paragraph] of text.split('\n').entries()) {
    const letters =
      index === 0
        ? { font: 'title' as const, size: 42, after: 28 }
        : { font: 'text' as const, size: 24, after: 12 };
    const { font, size, after } = letters;
    for (const part of wrapText(paragraph, letters, width - 2 * margin)) {
      y += size * 1.25;
      lines.push({ text: part, font, size, x: margin, y });
    }
    y += after;
  }
  return lines;
}
