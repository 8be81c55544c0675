import { contentFetcher } from './content-fetcher.ts';
import { dataOf } from './fetch-outcome.ts';
import { createPreviewContentQuery } from './preview-content-query.ts';

/** The bytes of a text file. */
export const textFileQuery = createPreviewContentQuery<ArrayBuffer>({
  name: 'text_file',
  async read({ previewMetadata: { content, preview_url } }) {
    if (content?.['.tag'] !== 'text') throw new Error('Not a text');
    if (preview_url) return dataOf(await contentFetcher.fetchBytes(preview_url));
    // Small texts may come along.
    return new TextEncoder().encode(content.extracted_text ?? '').buffer;
  },
});
