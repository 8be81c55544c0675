/*
 * Gives one DrawingThread a damaged Word file and, while that is being read, a series of small
 * PDFs. Each PDF must get its text, and the damaged file must end in an answer of its own.
 */
import { strToU8, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import type { DocumentFile } from './drawing-jobs.ts';
import { DrawingThread } from './drawing-thread.ts';

it('goes on when a document proves damaged after many others were opened', async () => {
  const thread = new DrawingThread();
  const read = (file: DocumentFile) =>
    thread.ask(file.key, 1, () => ({ ...file, kind: 'text', start: 0, end: 1 }));
  await read(pdf('first'));
  let isOver = false;
  // It takes a while to unpack.
  const bytes = zipSync({
    'word/document.xml': new Uint8Array(20_000_000),
    '_rels/.rels': strToU8('<Relationships/>'),
  });
  const damaged = read({ key: 'damaged', extension: 'docx', bytes }).finally(() => {
    isOver = true;
  });
  // At least nine PDFs, each with a new key: more than the four papers that a worker keeps open,
  // so it has to close some meanwhile.
  for (let number = 0; !isOver || number < 9; number++) {
    expect(await read(pdf(`${number}`))).toHaveProperty('text');
  }
  expect(await damaged).toEqual({ failure: 'unreadable' });
});

/** One blank page. Readers find the objects without a table of them. */
function pdf(key: string): DocumentFile {
  const text = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Count 1/Kids[3 0 R]>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 9 9]>>endobj
trailer<</Root 1 0 R>>`;
  return { key, extension: 'pdf', bytes: new TextEncoder().encode(text) };
}
