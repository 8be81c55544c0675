import { contentFetcher } from './content-fetcher.ts';
import { dataOf } from './fetch-outcome.ts';
import { createPreviewContentQuery } from './preview-content-query.ts';

/** Whether only the beginning of a film can be played. Clouds prepare no more of very long ones. */
export const truncationQuery = createPreviewContentQuery<boolean>({
  name: 'transcode_info',
  async read({ previewMetadata: { content } }) {
    if (content?.['.tag'] !== 'video' || !content.metadata_url) return false;
    const { is_truncated } = dataOf(await contentFetcher.fetchJson(content.metadata_url));
    return is_truncated === true;
  },
});
