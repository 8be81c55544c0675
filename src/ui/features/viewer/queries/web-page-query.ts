import { findEncoding } from '../text/decode-preview-text.ts';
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

export async function decodeWebPage(bytes: ArrayBuffer): Promise<string> {
  const head = new TextDecoder('latin1').decode(bytes.slice(0, headLength));
  const isMarked = /^(?:\xff\xfe|\xfe\xff)/.test(head);
  const named = isMarked ? undefined : /<meta[^>]+charset\s*=\s*["']?([\w-]+)/i.exec(head)?.[1];
  try {
    return new TextDecoder(named ?? (await findEncoding(bytes))).decode(bytes);
  } catch {
    return new TextDecoder().decode(bytes);
  }
}
