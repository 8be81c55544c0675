/*
 * Makes the bytes of sample files from the workspace item alone: a PDF, a PNG, a WAV or plain
 * text, depending on its MIME type. Nothing is random, so the same item gives the same picture
 * each time. `contentsOf` chooses the kind; `pictureOf` goes through it for images, but draws a
 * landscape of its own for videos. Both kinds of drawing fill the pixels of a PNG and leave the
 * encoding to `write`.
 */
import { PNG } from 'pngjs';
import type { WorkspaceItem } from './generate-items.ts';

/** What a file of the workspace holds. */
export function contentsOf(item: WorkspaceItem): Uint8Array<ArrayBuffer> {
  const { id, title, body, mimeType } = item;
  switch (mimeType) {
    case 'application/pdf':
      return new Uint8Array(createPdf([title, '', ...body.split('\n')]));
    case 'image/png':
      return title.startsWith('Progress') ? createChart(body.length) : drawRiver(id);
    case 'audio/wav':
      // Lasts until the last entry of the transcript ends, or one second without a transcript.
      return createTone(item.transcript?.at(-1)?.end ?? 1);
    default:
      return new TextEncoder().encode(body);
  }
}

/** What the item looks like, if it can be seen: a PNG. */
export function pictureOf(item: WorkspaceItem): Uint8Array<ArrayBuffer> | undefined {
  if (item.mimeType?.startsWith('image/')) return contentsOf(item);
  if (item.mimeType?.startsWith('video/')) return drawRiver(item.id, 480, 270);
  return undefined;
}

/** Draws one page with a line of text for each entry. */
function createPdf(lines: readonly string[]): Buffer {
  // Parentheses delimit a string in a PDF and the backslash escapes, so each gets a backslash in
  // front. The curly apostrophe isn't in Latin-1, in which the file is written, and becomes a
  // straight one.
  const escaped = lines.map((line) => line.replace(/[\\()]/g, '\\$&').replace(/’/g, "'"));
  const text = escaped.map((line) => `(${line}) '`).join('\n');
  const content = `BT /F1 12 Tf 16 TL 56 780 Td\n${text}\nET`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${Buffer.byteLength(content, 'latin1')}>>stream\n${content}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>',
  ];
  let file = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    // The table at the end needs offsets in bytes. Characters can be counted instead because
    // Latin-1 writes each as one byte.
    const offset = file.length;
    file += `${index + 1} 0 obj${object}endobj\n`;
    // Entries of the table must be exactly 20 bytes long, which is why a space stands before the
    // line break.
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const start = file.length;
  const size = objects.length + 1;
  file += `xref\n0 ${size}\n0000000000 65535 f \n${offsets.join('')}`;
  file += `trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${start}\n%%EOF\n`;
  return Buffer.from(file, 'latin1');
}

/** Seven columns that grow, differently for each seed. */
function createChart(seed: number): Uint8Array<ArrayBuffer> {
  const image = new PNG({ width: 320, height: 200 });
  const column = 40;
  for (let x = 0; x < image.width; x++) {
    const place = Math.floor((x - 20) / column);
    // Columns are 28 pixels wide with gaps of 12: the first covers x from 20 to 47, the last from
    // 260 to 287.
    const isColumn = place >= 0 && place < 7 && (x - 20) % column < 28;
    // At most 40 + 96 + 23 = 159, so that even the last column stays below the upper edge, 180
    // pixels above its foot.
    const height = 40 + place * 16 + ((seed * (place + 3)) % 24);
    for (let y = 0; y < image.height; y++) {
      const isFilled = isColumn && y < 180 && y >= 180 - height;
      image.data.set(isFilled ? [46, 125, 154, 255] : [255, 255, 255, 255], (y * 320 + x) * 4);
    }
  }
  return write(image);
}

/** Hills, water and the sun; the seed sets the time of day and the course of the river. */
function drawRiver(seed: string, width = 320, height = 200): Uint8Array<ArrayBuffer> {
  const image = new PNG({ width, height });
  // Folds the text into a number from 0 to 1008. "a" gives (7 * 31 + 97) % 1009 = 314, and so an
  // `evening` of 0.4.
  const number = [...seed].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 1009, 7);
  const evening = (number % 10) / 10;
  const sun = { x: width * (0.2 + (number % 60) / 100), y: height * (0.15 + (number % 20) / 100) };
  const sky = toPixel(140 + 90 * evening, 190 - 30 * evening, 230 - 90 * evening);
  const hills = toPixel(70, 120 - 30 * evening, 80);
  // Shares the memory of the image: one assignment sets all four bytes of a pixel.
  const pixels = new Uint32Array(image.data.buffer, image.data.byteOffset, width * height);
  for (let x = 0; x < width; x++) {
    const hill = height * (0.5 + 0.08 * Math.sin(x / 37 + number) + 0.04 * Math.sin(x / 13));
    const shore = height * (0.68 + 0.05 * Math.sin(x / 50 + number / 3));
    for (let y = 0; y < height; y++) {
      const isSun = (x - sun.x) ** 2 + (y - sun.y) ** 2 < (height / 12) ** 2;
      const wave = (x + y * 5) % 40 < 20 ? 6 : -6;
      // From front to back: water covers the hills, and hills cover the sun.
      pixels[y * width + x] =
        y > shore
          ? toPixel(40 + wave, 110 + wave, 140 + wave)
          : y > hill
            ? hills
            : isSun
              ? toPixel(255, 225, 140)
              : sky;
    }
  }
  return write(image);
}

/** As it stands in memory, on machines whose numbers begin with the smallest byte. */
function toPixel(red: number, green: number, blue: number): number {
  // The shift by 24 makes the number negative; `>>> 0` makes it positive again.
  return ((255 << 24) | (blue << 16) | (green << 8) | red) >>> 0;
}

/** Sample pictures are made at each start: quick is better than small. */
function write(image: PNG): Uint8Array<ArrayBuffer> {
  return new Uint8Array(PNG.sync.write(image, { deflateLevel: 1, filterType: 0 }));
}

/** A quiet hum, as long as what is said in it. */
function createTone(seconds: number): Uint8Array<ArrayBuffer> {
  const rate = 4000;
  const length = Math.ceil(seconds * rate);
  const file = new DataView(new ArrayBuffer(44 + length));
  const write = (offset: number, text: string) => {
    for (const [index, letter] of [...text].entries()) {
      file.setUint8(offset + index, letter.charCodeAt(0));
    }
  };
  write(0, 'RIFF');
  // Counts what follows the first 8 of the 44 bytes of the header. `true` stands for the smallest
  // byte first, as WAV wants it.
  file.setUint32(4, 36 + length, true);
  write(8, 'WAVEfmt ');
  file.setUint32(16, 16, true);
  // PCM, one channel, a byte for each sample.
  file.setUint16(20, 1, true);
  file.setUint16(22, 1, true);
  file.setUint32(24, rate, true);
  file.setUint32(28, rate, true);
  file.setUint16(32, 1, true);
  file.setUint16(34, 8, true);
  write(36, 'data');
  file.setUint32(40, length, true);
  for (let index = 0; index < length; index++) {
    const swell = Math.sin((index / rate) * Math.PI * 0.5);
    // Samples of one byte have no sign, and silence is 128. The tone stays between 108 and 148 and
    // fades to silence every two seconds.
    file.setUint8(44 + index, 128 + 20 * swell * Math.sin((index / rate) * 2 * Math.PI * 220));
  }
  return new Uint8Array(file.buffer);
}
