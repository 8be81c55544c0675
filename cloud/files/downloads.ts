import { randomBytes } from 'node:crypto';
import { CloudError } from '../cloud-error.ts';
import type { PageHandler } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { CloudFiles } from './cloud-files.ts';
import { contentViews, type ViewName } from './content-views.ts';
import { nameOf, type StoredEntry } from './stored-entry.ts';
import { readFromArchive } from './zip-archive.ts';

/** Milliseconds for which an address is good. */
const lifetime = 60 * 60_000;

/** Names what is at an address: a state of a file, or a file in an archive. */
export interface Content {
  rev: string;
  /** The path in the archive, with a slash before each name. */
  subpath?: string | undefined;
  /** How it is shown; the file itself when absent. */
  view?: ViewName;
}

interface Download extends Content {
  until: number;
}

/** An address that anybody can open for a while, as browsers and players send no token. */
export function contentAddress(content: Content, { store, origin }: RequestContext): string {
  const id = randomBytes(24).toString('base64url');
  const download: Download = { ...content, until: Date.now() + lifetime };
  store.records<Download>('download').put(id, download);
  // Clients tell pages by the ending.
  return `${origin}/downloads/${id}${content.view === 'page' ? '.html' : ''}`;
}

export function downloadAddress({ rev = '' }: StoredEntry, context: RequestContext): string {
  return contentAddress({ rev }, context);
}

export const answerDownload: PageHandler = async ({ url, headers }, { store }) => {
  const id = new URL(url).pathname.slice('/downloads/'.length).replace(/\.html$/, '');
  const download = store.records<Download>('download').get(id)?.value;
  const files = new CloudFiles(store);
  const isOpen = download && download.until > Date.now();
  const file = isOpen ? files.findState(download.rev) : undefined;
  if (!download || !file) throw new CloudError('not_found', 404);
  const { subpath, view = 'file' } = download;
  const name = subpath === undefined ? file.name : nameOf(subpath);
  const bytes = files.read(file);
  const content = subpath === undefined ? bytes : readFromArchive(bytes, subpath);
  const { body, type } = await contentViews[view](content, name);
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
  if (!from && !to) return new Response(body, { headers: all });
  const start = from ? Number(from) : Math.max(0, body.length - Number(to));
  const end = from && to ? Math.min(Number(to) + 1, body.length) : body.length;
  if (start >= end) {
    const size = { 'content-range': `bytes */${body.length}` };
    return new Response(null, { status: 416, headers: { ...all, ...size } });
  }
  return new Response(body.subarray(start, end), {
    status: 206,
    headers: { ...all, 'content-range': `bytes ${start}-${end - 1}/${body.length}` },
  });
}
