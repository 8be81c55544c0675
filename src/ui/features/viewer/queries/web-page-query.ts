import { contentFetcher } from './content-fetcher.ts';
import { dataOf } from './fetch-outcome.ts';
import { createPreviewContentQuery } from './preview-content-query.ts';

/** The HTML of a web page, and of tables and texts that the cloud has drawn as one. */
export const webPageQuery = createPreviewContentQuery<string>({
  name: 'web_page',
  async read({ previewMetadata: { preview_url } }) {
    if (!preview_url) throw new Error('Invalid preview metadata provided for HTML preview');
    return decodeWebPage(dataOf(await contentFetcher.fetchBytes(preview_url)));
  },
});

/** Characters within which a page has to say how it is written. */
const headLength = 1024;

export function decodeWebPage(bytes: ArrayBuffer): string {
  const head = new TextDecoder('latin1').decode(bytes.slice(0, headLength));
  const mark = /^(?:\xff\xfe|(\xfe\xff))/.exec(head);
  const named = /<meta[^>]+charset\s*=\s*["']?([\w-]+)/i.exec(head)?.[1];
  const encoding = mark ? (mark[1] ? 'utf-16be' : 'utf-16le') : (named ?? 'utf-8');
  try {
    return new TextDecoder(encoding).decode(bytes);
  } catch {
    return new TextDecoder().decode(bytes);
  }
}
