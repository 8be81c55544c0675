import { PreviewPerfMark, previewPerfSession } from '../logging/preview-perf-session.ts';
import { contentFetcher, pagePictureUrl } from './content-fetcher.ts';
import {
  type DocData,
  type DocMetadata,
  documentContentOf,
  readDocAnswer,
} from './document-data.ts';
import { dataOf, PreviewFetchStatus } from './fetch-outcome.ts';
import { createPreviewContentQuery, type PreviewContentArgument } from './preview-content-query.ts';

/** From the first page to the one after the last. */
export type PageRange = readonly [start: number, end: number];

/** Pages that are asked for together. */
export const pagesInChunk = 20;

export function docPageChunkRange(pageIndex: number): PageRange {
  const start = Math.floor(pageIndex / pagesInChunk) * pagesInChunk;
  return [start, start + pagesInChunk];
}

interface PagesArgument extends PreviewContentArgument {
  pageRange: PageRange;
}

/** Texts and links of a chunk of pages. */
export const documentPagesQuery = createPreviewContentQuery<DocData, { pageRange: PageRange }>({
  name: 'document_pages',
  // Somebody may write the document anew while others read it. New addresses are of that: pages of both would mix.
  // Only the size tells it.
  identify: ({ pageRange, previewMetadata }) => [pageRange[0], previewMetadata.size ?? null],
  read: fetchDocumentPages,
});

/** A locked document has no pages; its metadata say that it needs a password. */
export async function fetchDocumentPages({
  previewMetadata,
  pageRange: [start, end],
}: Omit<PagesArgument, 'previewKey'>): Promise<DocData> {
  const content = documentContentOf(previewMetadata);
  if (!content) throw new Error('Invalid content metadata when fetching document.');
  const { text_url_tmpl: textUrl, image_url_tmpl: imageUrl } = content;
  if (!textUrl || !imageUrl) {
    throw new Error('Must specify image and text URLs in preview metadata.');
  }
  // The first page needs nothing else to be seen.
  if (start === 0) void contentFetcher.fetchDocImage({ page: 0, imageUrlTmpl: imageUrl });
  const outcome = await contentFetcher.fetchDocMetadata(textUrl, start === 0, start, end);
  if (outcome.error?.statusCode === PreviewFetchStatus.PasswordProtected) return lockedDocument;
  const { metadata: answered, text = {} } = readDocAnswer(dataOf(outcome)) ?? {};

  let metadata: DocMetadata | undefined;
  if (start === 0) {
    if (!answered) throw new Error('Missing metadata in Calvero response');
    metadata = {
      pageCount: answered.page_count ?? 0,
      dimensions: (answered.dimensions ?? []).map(([width = 0, height = 0]) => [width, height]),
      needsPassword: false,
      isPasswordProtected: false,
    };
    previewPerfSession.mark(PreviewPerfMark.FVSDK_DOC_METADATA_LOAD);
    warmThumbnails(imageUrl, metadata.pageCount, content.supported_widths);
  }
  const pages = Array.from({ length: Math.max(0, end - start) }, (_, offset) => start + offset);
  const fonts = (text.fonts ?? []).map(
    ({ f = '', family = 'sans-serif', bold, italic }) =>
      [f, { fontFamily: family, isBold: Boolean(bold), isItalic: Boolean(italic) }] as const,
  );
  return {
    ...(metadata && { metadata }),
    pageData: {
      fonts: Object.fromEntries(fonts),
      text: pages.map((page) => text.pages?.[page]),
      links: pages.map((page) => text.links?.[page]),
    },
  };
}

const lockedDocument: DocData = {
  metadata: { isPasswordProtected: true, needsPassword: true, dimensions: [], pageCount: 0 },
  pageData: { fonts: {}, text: [], links: [] },
};

/** Pages whose small pictures are loaded with the document. */
const warmPages = 11;

function warmThumbnails(imageUrlTmpl: string, pageCount: number, widths?: number[]): void {
  const count = Math.min(pageCount || warmPages, warmPages);
  for (let page = 0; page < count; page++) {
    void contentFetcher.fetchImage(pageThumbnailUrl(imageUrlTmpl, page, widths));
  }
}

/** Pixels: twice the column in which they stand, for dense screens. */
const thumbnailWidth = 256;

/** The address of a page's small picture. All who show it use this one, so that it's loaded once. */
export function pageThumbnailUrl(
  imageUrlTmpl: string,
  page: number,
  supportedWidths: readonly number[] = [],
): string {
  const fitting = supportedWidths.filter((width) => width >= thumbnailWidth);
  const width = fitting.length > 0 ? Math.min(...fitting) : thumbnailWidth;
  return pagePictureUrl({ imageUrlTmpl, page, width });
}
