import { randomBytes } from 'node:crypto';
import { CloudError } from '../cloud-error.ts';
import type { PageHandler } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { CloudFiles, type StoredEntry } from './cloud-files.ts';

/** Milliseconds for which an address is good. */
const lifetime = 60 * 60_000;

interface Download {
  rev: string;
  until: number;
}

/** An address that anybody can open for a while, as browsers and players send no token. */
export function downloadAddress(
  { rev = '' }: StoredEntry,
  { store, origin }: RequestContext,
): string {
  const downloads = store.records<Download>('download');
  const id = randomBytes(24).toString('base64url');
  downloads.put(id, { rev, until: Date.now() + lifetime });
  return `${origin}/downloads/${id}`;
}

export const answerDownload: PageHandler = ({ url }, { store }) => {
  const id = new URL(url).pathname.slice('/downloads/'.length);
  const { rev, until } = store.records<Download>('download').get(id)?.value ?? { until: 0 };
  const files = new CloudFiles(store);
  const file = rev && until > Date.now() ? files.findState(rev) : undefined;
  if (!file) throw new CloudError('not_found', 404);
  return new Response(files.read(file), {
    headers: {
      'content-type': mediaTypeOf(file.name),
      'content-disposition': `attachment; filename*=UTF-8''${encodeURIComponent(file.name)}`,
      // What users upload must not run as a page of this origin.
      'x-content-type-options': 'nosniff',
      'content-security-policy': 'sandbox',
    },
  });
};

const mediaTypes: Readonly<Record<string, string>> = {
  pdf: 'application/pdf',
  png: 'image/png',
  jpg: 'image/jpeg',
  wav: 'audio/wav',
  csv: 'text/csv',
  md: 'text/markdown',
  txt: 'text/plain',
};

export function mediaTypeOf(name: string): string {
  return mediaTypes[extensionOf(name)] ?? 'application/octet-stream';
}

/** In small letters, without the dot. */
export function extensionOf(name: string): string {
  return name.includes('.') ? name.slice(name.lastIndexOf('.') + 1).toLowerCase() : '';
}
