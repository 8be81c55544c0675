/*
 * Puts small made-up documents through a DrawingQueue and its worker threads, to see that a
 * damaged, slow or oversized file doesn't keep others from their answers. word zips the given
 * bytes as a docx file, and pdf writes a minimal page. Both tests share one queue, except for the
 * last check, which needs a time limit of its own.
 */
import { strToU8, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import type { DocumentFile } from './drawing-jobs.ts';
import { DrawingQueue } from './drawing-queue.ts';

const queue = new DrawingQueue();
/**
 * The key is also the name of the work, and answers are kept by name, so a document needs a new
 * key to be really read.
 */
const read = (file: DocumentFile, by = queue) =>
  by.ask({ name: file.key, document: file.key, urgency: 1 }, () => {
    return { ...file, kind: 'text', start: 0, end: 1 };
  });

it('goes on when a document proves damaged after many others were opened', async () => {
  await read(pdf('first'));
  let isOver = false;
  // It takes a while to unpack.
  const damaged = read(word('damaged', new Uint8Array(20_000_000))).finally(() => {
    isOver = true;
  });
  for (let number = 0; !isOver || number < 9; number++) {
    expect(await read(pdf(`${number}`))).toHaveProperty('text');
  }
  expect(await damaged).toEqual({ failure: 'unreadable' });
});

it('shows other documents while a hard one is read, and gives up what takes too much', async () => {
  const paragraph = '<w:p><w:r><w:t>a</w:t></w:r></w:p>';
  const text = strToU8(`<w:document><w:body>${paragraph.repeat(2_500_000)}</w:body></w:document>`);
  const hard = read(word('hard', text));
  const others = ['a', 'b', 'c'].map((key) => read(pdf(key)));
  // The three PDFs together give an array of length 3. If the hard document were first, its answer
  // would have no length and this would fail.
  expect(await Promise.race([hard, Promise.all(others)])).toHaveLength(3);
  // It isn't even unpacked.
  const endless = word('endless', new Uint8Array(200_000_000));
  expect(await read(endless)).toEqual({ failure: 'excessive' });
  // With one millisecond, the time is up before a new worker can answer.
  expect(await read(pdf('late'), new DrawingQueue(1))).toEqual({ failure: 'excessive' });
});

function word(key: string, document: Uint8Array): DocumentFile {
  const bytes = zipSync({
    'word/document.xml': document,
    '_rels/.rels': strToU8('<Relationships/>'),
  });
  return { key, extension: 'docx', bytes };
}

/** One blank page. Readers find the objects without a table of them. */
function pdf(key: string): DocumentFile {
  const text = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Count 1/Kids[3 0 R]>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 9 9]>>endobj
trailer<</Root 1 0 R>>`;
  return { key, extension: 'pdf', bytes: new TextEncoder().encode(text) };
}
