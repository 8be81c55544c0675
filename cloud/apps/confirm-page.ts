import { readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import type { PageHandler } from '../cloud-part.ts';
import { extensionOf } from '../files/media-types.ts';
import { Consents, deepLinkTo } from './consent.ts';

/** Where the built application has its pages: beside this file when that is built, too. */
const builtPages = import.meta.filename.endsWith('.ts')
  ? join(import.meta.dirname, '../../dist/pages')
  : join(import.meta.dirname, '../pages');

/**
 * "/authconfirm", on which connecting an app ends: the page of the built application, which completes
 * the connection by itself. Without one, the cloud does it and sends the browser on.
 */
export const answerConfirmation: PageHandler = async ({ url }, context) => {
  const page = await readPage('authconfirm.html');
  if (page) return page;
  const id = new URL(url).searchParams.get('request_id') ?? '';
  const consents = new Consents(context.store);
  const user = context.accounts.find(consents.find(id)?.accountId ?? '');
  const connections = user ? consents.complete(id, user) : [];
  const location = deepLinkTo(connections[0]);
  return new Response(null, { status: 303, headers: { location } });
};

/** Scripts and pictures of that page. */
export const answerAsset: PageHandler = async ({ url }) => {
  const name = basename(decodeURIComponent(new URL(url).pathname));
  return (await readPage(join('assets', name))) ?? new Response(null, { status: 404 });
};

const types: Readonly<Record<string, string>> = {
  html: 'text/html; charset=utf-8',
  js: 'text/javascript',
  css: 'text/css',
  png: 'image/png',
  svg: 'image/svg+xml',
  woff2: 'font/woff2',
};

async function readPage(name: string): Promise<Response | undefined> {
  const contents = await readFile(join(builtPages, name)).catch(() => undefined);
  const type = types[extensionOf(name)] ?? 'application/octet-stream';
  return contents && new Response(contents, { headers: { 'content-type': type } });
}
