import type { DocumentContent } from '#api/records/preview.ts';
import { CloudError } from '../../cloud-error.ts';
import type { PageHandler } from '../../cloud-part.ts';
import type { RequestContext } from '../../request-context.ts';
import type { Store } from '../../store/store.ts';
import { extensionOf } from '../media-types.ts';
import { type Content, type FoundContent, findContent, openContent } from '../open-contents.ts';
import { TooLargeError } from '../unpack.ts';
import type { DocumentFile, DrawingFailure, DrawingResult, PageSize } from './drawing-jobs.ts';
import { DrawingQueue } from './drawing-queue.ts';
import { isLockedOfficeFile } from './locked-office-file.ts';
import { LockedDocumentError } from './paper.ts';

/** For all clouds of this process. Its threads start with the first picture. */
const drawing = new DrawingQueue();

/** What opens a locked document, by the id of its address. It stands in no address and no file. */
const passwords = new Map<string, string>();

/** Pixels, of a page and of its small picture. */
const widths = { page: 1600, thumbnail: 256 };

/** What is drawn first. Pages ahead of the reader are drawn while nothing else is. */
const urgency = { text: 3, page: 2, thumbnail: 1, ahead: 0 };

/** Where a document's pages are, for clients that draw them. */
export function documentContent(content: Content, context: RequestContext): DocumentContent {
  const id = openContent(content, context.store);
  const { text, image, refresh } = addressesOf(id, context.origin);
  // Who asks for a document sees its first page next. Those in archives are asked for by whole folders.
  if (content.subpath === undefined) {
    const first = findContent(id, context.store);
    drawPage(first, 0, { width: widths.page }, undefined).catch(() => {});
  }
  return {
    '.tag': 'ssr_doc',
    text_url_tmpl: text,
    image_url_tmpl: image,
    refresh_url: refresh,
    supported_widths: [widths.thumbnail, widths.page],
  };
}

function addressesOf(id: string, origin: string) {
  const start = `${origin}/pages/${id}`;
  return {
    text: `${start}/text?start={start}&end={end}&metadata={metadata}`,
    image: `${start}/page?page={page}&scale={scale}&width={width}`,
    refresh: `${start}/unlock`,
  };
}

/** Texts, pictures and the lock of a document. */
export const answerDocument: PageHandler = async (request, context) => {
  try {
    return await answerPart(request, context);
  } catch (error) {
    if (!(error instanceof LockedDocumentError)) throw error;
    return new Response(null, { status: 403, headers: { 'x-havlund-pdf-password-needed': '1' } });
  }
};

const answerPart: PageHandler = async (request, { store, origin }) => {
  const { pathname, searchParams } = new URL(request.url);
  const [, , id = '', part] = pathname.split('/');
  const content = findContent(id, store);
  const number = (name: string) => Math.max(0, Math.trunc(Number(searchParams.get(name)) || 0));
  switch (part) {
    case 'text': {
      const range = { start: number('start'), end: number('end') };
      const { text, metadata } = await readText(content, range, passwords.get(id));
      return Response.json(searchParams.get('metadata') === '1' ? { metadata, text } : { text });
    }
    case 'page': {
      const [width, scale] = [number('width'), number('scale')];
      const size = scale ? { scale } : { width: width || widths.page };
      return drawPage(content, number('page'), size, passwords.get(id));
    }
    case 'unlock': {
      const body: unknown = await request.json().catch(() => undefined);
      const password = body && typeof body === 'object' && 'password' in body && body.password;
      if (typeof password !== 'string') throw new CloudError('bad_request', 400);
      await readText(content, { start: 0, end: 1 }, password);
      const { rev, subpath } = content;
      const opened = openContent({ rev, subpath }, store);
      passwords.set(opened, password);
      return Response.json(addressesOf(opened, origin));
    }
    default:
      throw new CloudError('not_found', 404);
  }
};

/** A picture as wide as somebody can see it. */
export async function answerSmallPicture(content: FoundContent, width: number): Promise<Response> {
  const pixels = Math.min(Math.round(width), 8000);
  const answer = drawing.ask(wish(content, `picture ${pixels}`, urgency.page), () => {
    return { ...fileOf(content), kind: 'picture', width: pixels };
  });
  return toResponse(await answer);
}

/** A table or workbook as a web page. */
export async function drawTablePage(content: FoundContent): Promise<Uint8Array<ArrayBuffer>> {
  const answer = await drawing.ask(wish(content, 'table', urgency.text), () => {
    return { ...fileOf(content), kind: 'table' };
  });
  if (!('page' in answer)) throw refusalOf(answer);
  return answer.page;
}

function wish(content: FoundContent, what: string, urgency: number, password?: string) {
  const document = keyOf(content, password);
  return { document, name: `${document} ${what}`, urgency };
}

async function readText(
  content: FoundContent,
  { start, end }: { start: number; end: number },
  password: string | undefined,
) {
  // Nothing here knows how to open these.
  if (
    /^(?:do[ct][mx]|xl[st][mx]|p(?:pt|ps|ot)[mx])$/.test(extensionOf(content.name)) &&
    isLockedOfficeFile(content.read())
  ) {
    throw new LockedDocumentError();
  }
  const text = wish(content, `text ${start} ${end}`, urgency.text, password);
  const answer = await drawing.ask(text, () => {
    return { ...fileOf(content, password), kind: 'text', start, end };
  });
  if (!('text' in answer)) throw refusalOf(answer);
  return answer.text;
}

async function drawPage(
  content: FoundContent,
  page: number,
  size: PageSize,
  password: string | undefined,
): Promise<Response> {
  const draw = (index: number, order: number) =>
    drawing.ask(wish(content, `page ${index} ${JSON.stringify(size)}`, order, password), () => {
      return { ...fileOf(content, password), kind: 'page', page: index, size };
    });
  const isSmall = 'width' in size && size.width <= widths.thumbnail;
  const answer = draw(page, isSmall ? urgency.thumbnail : urgency.page);
  if (!isSmall) {
    for (const next of [page + 2, page - 1, page + 1]) {
      if (next >= 0) void draw(next, urgency.ahead);
    }
  }
  return toResponse(await answer);
}

function toResponse(answer: DrawingResult | DrawingFailure): Response {
  if (!('image' in answer)) throw refusalOf(answer);
  return new Response(answer.image, {
    headers: {
      'content-type': 'image/webp',
      'cache-control': 'private, max-age=3600',
      // What an image element got may not be read by a script, which would find it in the cache.
      vary: 'origin',
    },
  });
}

function refusalOf(answer: DrawingResult | DrawingFailure): Error {
  const failure = 'failure' in answer ? answer.failure : 'unreadable';
  if (failure === 'locked') return new LockedDocumentError();
  return failure === 'excessive' ? new TooLargeError() : new CloudError('unreadable_file', 422);
}

/** The password is part of the key: what was drawn for who knows it is for nobody else. */
const keyOf = ({ store, rev, subpath = '' }: FoundContent, password = '') =>
  JSON.stringify([numberOf(store), rev, subpath, password]);

/** Tests have several clouds in a process, whose files have the same revisions. */
const stores = new WeakMap<Store, number>();
let storeCount = 0;

function numberOf(store: Store): number {
  const number = stores.get(store) ?? ++storeCount;
  stores.set(store, number);
  return number;
}

function fileOf(content: FoundContent, password?: string): DocumentFile {
  const extension = extensionOf(content.name);
  return { key: keyOf(content, password), extension, bytes: content.read(), password };
}
