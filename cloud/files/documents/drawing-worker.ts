/*
 * Runs in a worker thread: takes drawing jobs as messages and answers each with text, an image, a
 * web page or a kind of failure. Pictures and tables are drawn straight from their bytes; texts
 * and pages come from a paper, which stays in a shared map so that later jobs with the same key
 * needn't open it again. The import of limit-parts has to stay first: modules are evaluated in
 * order, and it changes globals that the readers after it use.
 */
import './limit-parts.ts';
import { parentPort } from 'node:worker_threads';
import type { Canvas } from '@napi-rs/canvas';
import { TooLargeError } from '../unpack.ts';
import { drawPicture } from './draw-picture.ts';
import type {
  DocumentFile,
  DocumentText,
  DrawingFailure,
  DrawingJob,
  DrawingResult,
} from './drawing-jobs.ts';
import { LockedDocumentError, type Paper } from './paper.ts';
import { openPdf } from './pdf-paper.ts';
import { openScan } from './scan-paper.ts';
import { openSlides } from './slides-paper.ts';
import { drawTable } from './tables/draw-table.ts';
import { openRichText, openWordFile } from './word-paper.ts';

/** Documents that stay open when nobody reads from them. */
const openLimit = 4;
/** Pixels of the largest picture that is drawn. */
const areaLimit = 40_000_000;

interface OpenPaper {
  paper: Promise<Paper>;
  /** How many jobs read from it now. */
  readers: number;
}

/** By the keys of their files, the one that was used last at the end. */
const papers = new Map<string, OpenPaper>();

// Jobs overlap wherever they await and may end in another order, so the answer carries the id of
// its job.
parentPort?.on('message', async ({ id, job }: { id: number; job: DrawingJob }) => {
  const answer = await run(job).catch((error: unknown): DrawingFailure => {
    if (error instanceof LockedDocumentError) return { failure: 'locked' };
    return { failure: error instanceof TooLargeError ? 'excessive' : 'unreadable' };
  });
  parentPort?.postMessage({ id, answer });
});

async function run(job: DrawingJob): Promise<DrawingResult> {
  if (job.kind === 'picture')
    return { image: await encode(await drawPicture(job.bytes, job.width)) };
  if (job.kind === 'table') return { page: drawTable(job.extension, job.bytes) };
  const opened = open(job);
  // Counted before the first await, so that no other job that ends meanwhile can close the paper.
  opened.readers += 1;
  try {
    // Without await here, finally would run at once, and the paper could be closed while it is
    // still being read.
    return await readFrom(await opened.paper, job);
  } finally {
    opened.readers -= 1;
    closeOldest();
  }
}

async function readFrom(
  paper: Paper,
  job: Extract<DrawingJob, { kind: 'text' | 'page' }>,
): Promise<DrawingResult> {
  if (job.kind === 'text') return { text: await readText(paper, job.start, job.end) };
  const [width, height] = paper.dimensions[job.page] ?? [];
  if (!width || !height) throw new Error('There is no such page');
  const wanted = 'width' in job.size ? job.size.width / width : job.size.scale / 100;
  // For a page of 600 by 800, a width of 1200 gives 2 and a scale of 150 gives 1.5. A width of
  // 6000 would want 10, but 40,000,000 pixels allow only about 9.13.
  const scale = Math.min(wanted, Math.sqrt(areaLimit / (width * height)));
  return { image: await encode(await paper.draw(job.page, scale)) };
}

function open({ key, extension, bytes, password }: DocumentFile): OpenPaper {
  const opened = papers.get(key) ?? { paper: openPaper(extension, bytes, password), readers: 0 };
  // A Map keeps the order of insertion, so taking the key out and putting it back moves it to the
  // end, where closeOldest comes last.
  papers.delete(key);
  papers.set(key, opened);
  // What can't be opened isn't kept.
  opened.paper.catch(() => papers.delete(key));
  return opened;
}

function closeOldest(): void {
  for (const [key, { paper, readers }] of papers) {
    if (papers.size <= openLimit) return;
    // Papers in use may keep the map over its limit for a while; the end of their own jobs tries
    // again.
    if (readers > 0) continue;
    papers.delete(key);
    // Unheard, a failure would end this thread, and with it what others have asked for.
    paper.then((document) => document.close()).catch(() => {});
  }
}

async function openPaper(extension: string, bytes: Uint8Array, password?: string): Promise<Paper> {
  switch (extension) {
    case 'pdf':
      return openPdf(bytes, password);
    case 'docm':
    case 'docx':
    case 'dotm':
    case 'dotx':
      return openWordFile(bytes);
    case 'rtf':
      return openRichText(bytes);
    case 'tif':
    case 'tiff':
      return openScan(bytes);
    default:
      return openSlides(bytes);
  }
}

async function readText(paper: Paper, start: number, end: number): Promise<DocumentText> {
  const answer: DocumentText = {
    metadata: { page_count: paper.dimensions.length, dimensions: paper.dimensions },
    text: { fonts: [], pages: {}, links: {} },
  };
  const fonts = new Map<string, DocumentText['text']['fonts'][number]>();
  // A range that goes past the last page is cut short, and one that starts there yields no pages
  // but still the metadata.
  for (let page = start; page < Math.min(end, paper.dimensions.length); page++) {
    const { boxes, links, fonts: used } = await paper.read(page);
    answer.text.pages[page] = boxes;
    answer.text.links[page] = links;
    for (const font of used) fonts.set(font.f, font);
  }
  answer.text.fonts = [...fonts.values()];
  return answer;
}

async function encode(canvas: Canvas): Promise<Uint8Array<ArrayBuffer>> {
  return new Uint8Array(await canvas.encode('webp', 90));
}
