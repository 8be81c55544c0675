import { createPreviewContentQuery } from './preview-content-query.ts';

/** Where a link file leads; "" when it says nothing. */
export const linkFileQuery = createPreviewContentQuery<string>({
  name: 'link_file',
  async read({ previewMetadata: { content } }) {
    if (content?.['.tag'] !== 'linkfile') throw new Error('Not a link file');
    return content.url ?? '';
  },
});
