/*
 * Checks previews from the client's side: a cloud is started once, a client asks its routes for a
 * sample's preview, and plain fetches then follow the addresses in the answer. open leads from a
 * sample's name to its preview content, and fill puts pages and ranges into the address templates
 * found there. The test of joined lines needs no cloud: it calls joinToLines directly on boxes
 * that it lays out itself.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouteClient } from '#api/route-client.ts';
import { connectAs } from '../../sign-in.ts';
import { type Cloud, startCloud } from '../../start-cloud.ts';
import { joinToLines } from './line-boxes.ts';

let cloud: Cloud;
let client: RouteClient;
beforeAll(async () => {
  cloud = await startCloud();
  client = await connectAs(cloud);
});
afterAll(() => cloud.close());

/**
 * Previews are asked for by id, so the path has to be looked up first. Without a preview the
 * content is tagged 'other', and the caller's check for 'ssr_doc' stops the test there.
 */
async function open(name: string) {
  const { result } = await client.callRoute('filesGetMetadata', { path: `/Samples/${name}` });
  const files = [{ file_id: result.id ?? '' }];
  const previews = await client.callRoute('previewsGetPreviewDataBatch', { files });
  const content = previews.result.results?.[0]?.preview?.content;
  return content ?? { '.tag': 'other' as const };
}

/**
 * Only a missing value leaves a blank: ?? keeps 0, so {page} with page 0 becomes '0', the first
 * page.
 */
const fill = (template = '', values: Record<string, number>) =>
  template.replace(/\{(\w+)\}/g, (_, name) => String(values[name] ?? ''));

it('draws pages and tells their texts and links', async () => {
  const report = await open('Documents/Buoy 2, test report.pdf');
  if (report['.tag'] !== 'ssr_doc') throw new Error('It is no document');
  const address = fill(report.text_url_tmpl, { start: 1, end: 3, metadata: 1 });
  const { metadata, text } = await (await fetch(address)).json();
  // The range asks for a few pages, but the metadata counts all 12, as readText takes the
  // dimensions of the whole paper.
  expect([metadata.page_count, metadata.dimensions.length]).toEqual([12, 12]);
  // PDF files often hold Arabic letters in their joined forms; NFKC turns these into the plain
  // letters of the expected text.
  const contents = text.pages[1].map(({ t }: { t: string }) => t.normalize('NFKC'));
  expect(contents).toContain('ترسل العوامة رسالة كل عشر دقائق حتى في العاصفة.');
  expect(contents).toContain('המצוף שולח הודעה כל עשר דקות, גם בסערה.');
  const targets = text.links[1].map(({ a }: { a: unknown }) => a);
  expect(targets).toContainEqual({ pn: 2 });
  expect(targets).toContainEqual({ ur: 'https://notes.example/buoy-data' });
  const page = await fetch(fill(report.image_url_tmpl, { page: 1 }));
  expect(page.headers.get('content-type')).toBe('image/webp');
  expect((await fetch(fill(report.image_url_tmpl, { page: 99 }))).status).toBe(422);
});

it('draws Word files from their words', async () => {
  const minutes = await open('Documents/Minutes of the harbour council.docx');
  if (minutes['.tag'] !== 'ssr_doc') throw new Error('It is no document');
  const address = fill(minutes.text_url_tmpl, { start: 0, end: 2, metadata: 1 });
  const { metadata, text } = await (await fetch(address)).json();
  expect(metadata.page_count).toBe(2);
  const words = text.pages[0].map(({ t }: { t: string }) => t);
  expect(words.slice(3, 6)).toEqual(['1.', 'The second buoy goes out in March.', '2.']);
  expect(words).toEqual(expect.arrayContaining(['with its bolts', 'Ring', '1,200 €']));
  // Within the margins, also where a language has no blanks.
  const ends = text.pages[1].map(({ r: [x, , width] }: { r: number[] }) => (x ?? 0) + (width ?? 0));
  expect(Math.max(...ends)).toBeLessThanOrEqual(595 - 64);
  expect((await fetch(fill(minutes.image_url_tmpl, { page: 1 }))).status).toBe(200);
});

it('opens a locked document only with its password', async () => {
  const locked = await open('Documents/Salaries, password is harbour.pdf');
  if (locked['.tag'] !== 'ssr_doc') throw new Error('It is no document');
  const unlock = (password: string) =>
    fetch(locked.refresh_url ?? '', { method: 'POST', body: JSON.stringify({ password }) });
  const wrong = await unlock('harbor');
  expect([wrong.status, wrong.headers.get('x-havlund-pdf-password-needed')]).toEqual([403, '1']);
  const { image } = await (await unlock('harbour')).json();
  expect((await fetch(fill(image, { page: 0 }))).status).toBe(200);
  // The password opens the addresses that come with its answer; the earlier template stays locked.
  expect((await fetch(fill(locked.image_url_tmpl, { page: 0 }))).status).toBe(403);
});

it('joins the pieces of a line in the order in which they are read', () => {
  const line = (...words: string[]) => {
    let end = 0;
    return joinToLines(
      words.map((t) => {
        // A word is 30 wide and a blank 3, so 20 blanks take 60. That is more than the height of
        // 10, so joinToLines drops them as a gap between cells, and '7' begins at 30 + 60 = 90.
        const [start, width] = [end, t.trim() ? 30 : t.length * 3];
        end += width;
        return { t, r: [start, 0, width, 10], h: 10, f: 'a' };
      }),
    );
  };
  const texts = (...words: string[]) => line(...words).map(({ t }) => t);
  expect(texts('One', ' ', 'line')).toEqual(['One line']);
  // Cells of a table stand where they are.
  expect(line('Steel', ' '.repeat(20), '7').map(({ t, r }) => [t, r[0]])).toEqual([
    ['Steel', 0],
    ['7', 90],
  ]);
  // As they stand on the page, from left to right.
  expect(texts('.', 'גדול', ' ', 'PDF', ' ', '2', ' ', 'מסמך')).toEqual(['מסמך PDF 2 גדול.']);
  // Here 7 Latin letters outweigh 2 Hebrew ones, so the line stays as it is and just the Hebrew
  // run is turned. In the line before, 8 Hebrew letters outweigh the 4 characters of 'PDF' and
  // '2', so all is reversed and that run is turned back.
  expect(texts('See', ' ', 'ב', ' ', 'א', ' ', 'here')).toEqual(['See א ב here']);
});

it.each([
  ['Minutes of the harbour council.docx', 'docm'],
  ['Buoy 2 for harbour masters.pptx', 'ppsx'],
])('draws %s also as a file with the ending .%s', async (name, ending) => {
  const copy = `Documents/Copy.${ending}`;
  await client.callRoute('filesCopy', {
    from_path: `/Samples/Documents/${name}`,
    to_path: `/Samples/${copy}`,
  });
  // The reader is chosen by the ending: docm goes to openWordFile, while ppsx has no case of its
  // own and falls to openSlides.
  const content = await open(copy);
  if (content['.tag'] !== 'ssr_doc') throw new Error('It is no document');
  expect((await fetch(fill(content.image_url_tmpl, { page: 1 }))).status).toBe(200);
});
