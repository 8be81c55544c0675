/*
 * Draws the slides of the sample films as PNG files, one for each second up to the end of the last
 * line. Each second looks up its line, which decides colour, number and text. No lines give no
 * pictures.
 */
import { createCanvas } from '@napi-rs/canvas';
import type { SpokenLine } from '../../workspace/generate-items.ts';

export interface SlideSize {
  width: number;
  height: number;
}

const colours = ['#0f4c63', '#7a3b12', '#1f6b4a', '#5b3a78', '#8a2f3c', '#2f5a8a', '#6b6414'];

/** A picture for each second: the line that is spoken, and the time, so that everybody sees where they are. */
export function drawSlides(
  title: string,
  lines: readonly SpokenLine[],
  { width, height }: SlideSize,
): Buffer[] {
  return Array.from({ length: lines.at(-1)?.end ?? 0 }, (_, second) => {
    // The end is exclusive: second 9 belongs to the line that starts at 9. In a gap the place is
    // -1, which gives the first colour, number 0 and no text.
    const place = lines.findIndex(({ start, end }) => start <= second && second < end);
    const canvas = createCanvas(width, height);
    const context = canvas.getContext('2d');
    // Places and sizes count in units of a 16 by 9 grid. The smaller quotient keeps it inside
    // upright films: 200 by 356 gives 12.5 pixels.
    const unit = Math.min(width / 16, height / 9);
    const write = (text: string, x: number, y: number, size: number) => {
      context.font = `${size * unit}px "DejaVu Sans"`;
      context.fillText(text, x * unit, y * unit);
    };
    context.fillStyle = colours[place % colours.length] ?? '#0f4c63';
    context.fillRect(0, 0, width, height);
    context.fillStyle = '#ffffff';
    write(title, 1, 1.4, 0.5);
    write(String(place + 1), 1, 4, 2);
    wrap(lines[place]?.text ?? '', 34).forEach((line, row) => {
      write(line, 1, 5.2 + row * 0.9, 0.66);
    });
    // Minutes and seconds of the ISO form: second 65 gives "01:05".
    const time = new Date(second * 1000).toISOString().slice(14, 19);
    write(time, width / unit - 2.9, 1.4, 0.7);
    return canvas.toBuffer('image/png');
  });
}

function wrap(text: string, most: number): string[] {
  const lines = [''];
  for (const word of text.split(' ')) {
    const last = lines.at(-1) ?? '';
    if (last && last.length + word.length > most) lines.push(word);
    else lines[lines.length - 1] = `${last} ${word}`.trim();
  }
  return lines;
}
