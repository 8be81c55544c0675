import { contentFetcher } from './content-fetcher.ts';
import { dataOf } from './fetch-outcome.ts';
import { createPreviewContentQuery } from './preview-content-query.ts';

/** The bytes of a text file. */
export const textFileQuery = createPreviewContentQuery<ArrayBuffer>({
  name: 'text_file',
  async read({ previewMetadata: { content, preview_url } }) {
    if (content?.['.tag'] !== 'text') throw new Error('Not a text');
    const { extracted_text } = content;
    // Where the address has a page that was drawn from the text, the text itself comes along.
    const isDrawn = URL.parse(preview_url ?? '')?.pathname.endsWith('.html');
    if (isDrawn && extracted_text !== undefined) {
      return new TextEncoder().encode(extracted_text).buffer;
    }
    return dataOf(await contentFetcher.fetchBytes(preview_url ?? ''));
  },
});
