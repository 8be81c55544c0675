import { contentFetcher } from './content-fetcher.ts';
import { dataOf } from './fetch-outcome.ts';
import { createPreviewContentQuery } from './preview-content-query.ts';

/** The bytes of a model. Take them out again with `removeQueries`: they may be many. */
export const threeDimensionalContentQuery = createPreviewContentQuery<ArrayBuffer>({
  name: 'model_3d',
  async read({ previewMetadata: { content } }) {
    if (content?.['.tag'] !== 'three_dimensional' || !content.model_url) {
      throw new Error('Invalid preview metadata provided for three_dimensional preview');
    }
    return dataOf(await contentFetcher.fetchThreeDimensionalContent(content.model_url));
  },
  // Models are long on their way: what has broken off is tried again.
  options: { retry: true, gcTime: 0 },
});
