import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import { drawPicture } from './draw-picture.ts';
import type { DocFont, DocTextBox, Paper } from './paper.ts';

export type LineFont = 'title' | 'text';

/** Lengths are units of the page, downwards from its upper left corner. */
export interface WrittenLine {
  text: string;
  font: LineFont;
  size: number;
  x: number;
  /** Where the baseline is. */
  y: number;
}

export interface WrittenPage {
  lines: WrittenLine[];
  /** Hairlines from side to side, such as those of tables. */
  rules?: number[];
  pictures?: PlacedPicture[];
}

/** Lies with its upper left corner at this place. */
export interface PlacedPicture {
  bytes: Uint8Array;
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface WrittenDocument {
  width: number;
  height: number;
  margin: number;
  pages: readonly WrittenPage[];
  colors: { background: string } & Record<LineFont, string>;
}

/** A document that is drawn plainly, from its words and pictures. */
export function writtenPaper({ width, height, margin, pages, colors }: WrittenDocument): Paper {
  return {
    dimensions: pages.map(() => [width, height]),
    async read(page) {
      const boxes = (pages[page]?.lines ?? []).map((line): DocTextBox => {
        const length = Math.round(measure(line.text, line) * 100) / 100;
        const { text, x, y, size, font } = line;
        return { t: text, r: [x, height - y, length, size], h: size, f: font };
      });
      return { boxes, links: [], fonts };
    },
    async draw(page, scale) {
      const canvas = createCanvas(Math.round(width * scale), Math.round(height * scale));
      const context = canvas.getContext('2d');
      context.scale(scale, scale);
      context.fillStyle = colors.background;
      context.fillRect(0, 0, width, height);
      context.fillStyle = '#c9cfd1';
      for (const y of pages[page]?.rules ?? [])
        context.fillRect(margin, y, width - 2 * margin, 0.5);
      for (const { bytes, x, y, width: across, height: down } of pages[page]?.pictures ?? []) {
        // The place of a damaged one stays empty.
        const picture = await drawPicture(bytes, Math.ceil(across * scale)).catch(() => undefined);
        if (picture) context.drawImage(picture, x, y, across, down);
      }
      for (const line of pages[page]?.lines ?? []) {
        setFont(context, line);
        context.fillStyle = colors[line.font];
        context.fillText(line.text, line.x, line.y);
      }
      return canvas;
    },
    close: async () => {},
  };
}

type Letters = Pick<WrittenLine, 'font' | 'size'>;

/** Cuts a paragraph into lines that fit. */
export function wrapText(paragraph: string, letters: Letters, width: number): string[] {
  const lines: string[] = [];
  let line = '';
  for (const piece of paragraph.match(pieces) ?? []) {
    if (measure((line + piece).trimEnd(), letters) <= width) {
      line += piece;
      continue;
    }
    if (line) lines.push(line.trimEnd());
    line = '';
    // An address, for instance, may be longer than any line.
    for (const letter of piece) {
      if (measure(line + letter, letters) > width && line && letter.trim()) {
        lines.push(line);
        line = '';
      }
      line += letter;
    }
  }
  return [...lines, line.trimEnd()];
}

/** Words with the blanks after them. Chinese and Japanese have none: a line may end after each letter. */
const pieces =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}][\p{P}\s]*|[^\s\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]+\s*|\s+/gu;

const family = 'sans-serif';
const fonts: DocFont[] = [
  { f: 'title', family, bold: 1, italic: 0 },
  { f: 'text', family, bold: 0, italic: 0 },
];

const ruler = createCanvas(1, 1).getContext('2d');

function measure(text: string, letters: Letters): number {
  setFont(ruler, letters);
  return ruler.measureText(text).width;
}

function setFont(context: SKRSContext2D, { font, size }: Letters): void {
  context.font = `${font === 'title' ? 'bold ' : ''}${size}px ${family}`;
}
