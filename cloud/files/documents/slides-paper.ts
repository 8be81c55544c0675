import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import { readPresentation } from '../../assistant/uploads/read-presentation.ts';
import type { DocTextBox, Paper } from './paper.ts';

const [width, height] = [960, 540];
const margin = 64;

interface Line {
  text: string;
  /** Of the font. */
  size: number;
  isTitle: boolean;
  /** Downwards, of the baseline. */
  y: number;
}

/** The words of a presentation, plainly: its first line large, the others below. */
export function openSlides(bytes: Uint8Array): Paper {
  const measure = createCanvas(1, 1).getContext('2d');
  const slides = readPresentation(bytes).map((text) => layOut(text, measure));
  const linesOf = (page: number) => slides[page] ?? [];
  return {
    dimensions: slides.map(() => [width, height]),
    async read(page) {
      const boxes = linesOf(page).map((line): DocTextBox => {
        setFont(measure, line);
        const length = Math.round(measure.measureText(line.text).width * 100) / 100;
        const f = line.isTitle ? 'title' : 'text';
        return { t: line.text, r: [margin, height - line.y, length, line.size], h: line.size, f };
      });
      const family = 'sans-serif';
      const fonts = [
        { f: 'title', family, bold: 1 as const, italic: 0 as const },
        { f: 'text', family, bold: 0 as const, italic: 0 as const },
      ];
      return { boxes, links: [], fonts };
    },
    async draw(page, scale) {
      const canvas = createCanvas(Math.round(width * scale), Math.round(height * scale));
      const context = canvas.getContext('2d');
      context.scale(scale, scale);
      context.fillStyle = '#fbf9f2';
      context.fillRect(0, 0, width, height);
      for (const line of linesOf(page)) {
        setFont(context, line);
        context.fillStyle = line.isTitle ? '#103c4d' : '#33505c';
        context.fillText(line.text, margin, line.y);
      }
      return canvas;
    },
    close: async () => {},
  };
}

function setFont(context: SKRSContext2D, { size, isTitle }: Pick<Line, 'size' | 'isTitle'>): void {
  context.font = `${isTitle ? 'bold ' : ''}${size}px sans-serif`;
}

function layOut(text: string, context: SKRSContext2D): Line[] {
  const lines: Line[] = [];
  let y = margin;
  for (const [index, paragraph] of text.split('\n').entries()) {
    const isTitle = index === 0;
    const size = isTitle ? 42 : 24;
    setFont(context, { size, isTitle });
    for (const part of wrap(paragraph, context)) {
      y += size * 1.25;
      lines.push({ text: part, size, isTitle, y });
    }
    y += isTitle ? 28 : 12;
  }
  return lines;
}

function wrap(paragraph: string, context: SKRSContext2D): string[] {
  const lines: string[] = [];
  for (const word of paragraph.split(' ')) {
    const last = lines.at(-1);
    const longer = last === undefined ? word : `${last} ${word}`;
    const fits = context.measureText(longer).width <= width - 2 * margin;
    if (last !== undefined && fits) lines[lines.length - 1] = longer;
    else lines.push(word);
  }
  return lines;
}
