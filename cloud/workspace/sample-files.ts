import { PNG } from 'pngjs';
import type { WorkspaceItem } from './generate-items.ts';

/** What a file of the workspace holds. */
export function contentsOf({ title, body, mimeType }: WorkspaceItem): Uint8Array<ArrayBuffer> {
  switch (mimeType) {
    case 'application/pdf':
      return new Uint8Array(createPdf([title, '', ...body.split('\n')]));
    case 'image/png':
      return new Uint8Array(createChart(body.length));
    default:
      return new TextEncoder().encode(body);
  }
}

/** One page with a line of text for each entry. */
function createPdf(lines: readonly string[]): Buffer {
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
    const offset = file.length;
    file += `${index + 1} 0 obj${object}endobj\n`;
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const start = file.length;
  const size = objects.length + 1;
  file += `xref\n0 ${size}\n0000000000 65535 f \n${offsets.join('')}`;
  file += `trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${start}\n%%EOF\n`;
  return Buffer.from(file, 'latin1');
}

/** Seven columns that grow, differently for each seed. */
function createChart(seed: number): Buffer {
  const image = new PNG({ width: 320, height: 200 });
  const column = 40;
  for (let x = 0; x < image.width; x++) {
    const place = Math.floor((x - 20) / column);
    const isColumn = place >= 0 && place < 7 && (x - 20) % column < 28;
    const height = 40 + place * 16 + ((seed * (place + 3)) % 24);
    for (let y = 0; y < image.height; y++) {
      const isFilled = isColumn && y < 180 && y >= 180 - height;
      image.data.set(isFilled ? [46, 125, 154, 255] : [255, 255, 255, 255], (y * 320 + x) * 4);
    }
  }
  return PNG.sync.write(image);
}
