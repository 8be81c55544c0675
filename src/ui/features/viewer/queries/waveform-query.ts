import { contentFetcher } from './content-fetcher.ts';
import { dataOf } from './fetch-outcome.ts';
import { createPreviewContentQuery } from './preview-content-query.ts';

/** How loud a recording is, from its start to its end. Empty where the cloud doesn't know. */
export const waveformQuery = createPreviewContentQuery<readonly number[]>({
  name: 'waveform',
  async read({ previewMetadata: { content } }) {
    if (content?.['.tag'] !== 'audio' || !content.waveform_url) return [];
    const { heights } = dataOf(await contentFetcher.fetchJson(content.waveform_url));
    return Array.isArray(heights) ? heights.filter((height) => Number.isFinite(height)) : [];
  },
});
