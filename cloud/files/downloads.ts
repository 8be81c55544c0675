import type { PageHandler } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { contentViews } from './content-views.ts';
import { answerSmallPicture, drawTablePage } from './documents/document-pages.ts';
import { type Content, findContent, openContent } from './open-contents.ts';
import type { StoredEntry } from './stored-entry.ts';

/** An address that anybody can open for a while, as browsers and players send no token. */
export function contentAddress(content: Content, { store, origin }: RequestContext): string {
  // Clients tell pages by the ending.
  return `${origin}/downloads/${openContent(content, store)}${content.view === 'page' || content.view === 'table' ? '.html' : ''}`;
}

export function downloadAddress({ rev = '' }: StoredEntry, context: RequestContext): string {
  return contentAddress({ rev }, context);
}

export const answerDownload: PageHandler = async ({ url, headers }, { store }) => {
  const { pathname, searchParams } = new URL(url);
  const id = pathname.slice('/downloads/'.length).replace(/\.\w+$/, '');
  const content = findContent(id, store);
  const width = Number(searchParams.get('width'));
  if (width > 0) return answerSmallPicture(content, width);
  const { name, view } = content;
  const { body, type } =
    view === 'table'
      ? { body: await drawTablePage(content), type: 'text/html; charset=utf-8' }
      : await contentViews[view](content.read(), name);
  return withRange(body, headers.get('range'), {
    'content-type': type,
    'content-disposition': `attachment; filename*=UTF-8''${encodeURIComponent(name)}`,
    // What users upload must not run as a page of this origin.
    'x-content-type-options': 'nosniff',
    'content-security-policy': 'sandbox',
  });
};

/** Players jump to a place in a recording by asking for the rest of it. */
export function withRange(
  body: Uint8Array<ArrayBuffer>,
  range: string | null,
  headers: Record<string, string>,
): Response {
  const all = { ...headers, 'accept-ranges': 'bytes' };
  // Several ranges at once may be answered by the whole.
  const [, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(range ?? '') ?? [];
  if (!from && !to) return new Response(inPieces(body), { headers: all });
  const start = from ? Number(from) : Math.max(0, body.length - Number(to));
  const end = from && to ? Math.min(Number(to) + 1, body.length) : body.length;
  if (start >= end) {
    const size = { 'content-range': `bytes */${body.length}` };
    return new Response(null, { status: 416, headers: { ...all, ...size } });
  }
  return new Response(inPieces(body.subarray(start, end)), {
    status: 206,
    headers: { ...all, 'content-range': `bytes ${start}-${end - 1}/${body.length}` },
  });
}

/** Bytes. */
const pieceSize = 256 * 1024;

/** Players ask for the whole film and hang up once they have its beginning: the rest isn't even copied. */
function inPieces(body: Uint8Array<ArrayBuffer>): ReadableStream<Uint8Array<ArrayBuffer>> {
  let start = 0;
  return new ReadableStream({
    pull(controller) {
      if (start < body.length) controller.enqueue(body.subarray(start, start + pieceSize));
      start += pieceSize;
      if (start >= body.length) controller.close();
    },
  });
}
