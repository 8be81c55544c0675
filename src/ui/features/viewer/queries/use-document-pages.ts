/*
 * Reads the pages of a document in chunks that the query cache keeps under their page ranges. Two
 * hooks ask for the chunk they need and follow it, one looks at what the cache has, and one fills
 * in the missing chunks. They work together because each takes its range from `docPageChunkRange`:
 * a chunk stored by one is found by the others under the same key.
 */
import { useCallback } from 'react';
import type { PreviewKey } from '../state/preview-key.ts';
import type { DocData, DocFont, DocLink, DocTextBox } from './document-data.ts';
import { docPageChunkRange, documentPagesQuery, pagesInChunk } from './document-pages-query.ts';
import type { PreviewContentArgument } from './preview-content-query.ts';
import { viewerQueryClient } from './viewer-query.ts';

type Preview = PreviewContentArgument['previewMetadata'] | undefined;

/** The document itself, with its first pages. */
export function useDocDataQuery(previewKey: PreviewKey, previewMetadata: Preview) {
  return documentPagesQuery.useQuery(
    previewMetadata && { previewKey, previewMetadata, pageRange: docPageChunkRange(0) },
  );
}

export interface DocPage {
  text: readonly DocTextBox[] | undefined;
  links: readonly DocLink[] | undefined;
  fonts: Readonly<Record<string, DocFont>>;
}

/** Texts and links of one page; undefined until they are there. They are asked for while `isEnabled`. */
export function useDocPageData(
  previewKey: PreviewKey,
  previewMetadata: Preview,
  pageIndex: number,
  isEnabled = true,
): DocPage | undefined {
  const pageRange = docPageChunkRange(pageIndex);
  const { data } = documentPagesQuery.useQuery(
    previewMetadata && { previewKey, previewMetadata, pageRange },
    { enabled: isEnabled },
  );
  if (!data) return undefined;
  const { text, links, fonts } = data.pageData;
  // The arrays of a chunk start at its first page: in a chunk that begins at page 20, page 23 has
  // place 3.
  const place = pageIndex - pageRange[0];
  return { text: text[place], links: links[place], fonts };
}

/** Gives the text boxes of all pages, as far as they are loaded. */
export function useRetrievePages(
  previewKey: PreviewKey,
  previewMetadata: Preview,
  pageCount: number,
): () => (readonly DocTextBox[] | undefined)[] {
  return useCallback(
    () =>
      Array.from({ length: previewMetadata ? pageCount : 0 }, (_, page) => {
        const pageRange = docPageChunkRange(page);
        // The empty object just satisfies the type: without metadata the length is 0 and this
        // callback doesn't run.
        const argument = { previewKey, previewMetadata: previewMetadata ?? {}, pageRange };
        // Looks in the cache without asking for anything or subscribing. Pages that aren't loaded
        // keep their slot as undefined, so an index in the result is still a page number.
        const data = documentPagesQuery.getQueryData(argument);
        return data?.pageData.text[page - pageRange[0]];
      }),
    [previewKey, previewMetadata, pageCount],
  );
}

/** Loads the text of the whole document, with one request for all that is missing. */
export function useFetchAllPageData(
  previewKey: PreviewKey,
  previewMetadata: Preview,
  pageCount: number | undefined,
): () => Promise<void> {
  return useCallback(async () => {
    if (!pageCount || !previewMetadata) return;
    let rest: Promise<DocData> | undefined;
    let restStart = 0;
    const chunks: Promise<DocData>[] = [];
    for (let start = 0; start < pageCount; start += pagesInChunk) {
      const pageRange = docPageChunkRange(start);
      const argument = { previewKey, previewMetadata, pageRange };
      const queryKey = documentPagesQuery.getQueryKey(argument);
      // A chunk known to the cache goes through `fetchQuery`, which gives fresh data back, joins a
      // running request or asks again after a failure.
      if (viewerQueryClient.getQueryState(queryKey)) {
        chunks.push(documentPagesQuery.fetchQuery(argument));
        continue;
      }
      // The first missing chunk starts one request from there to the end of the document, and
      // later missing chunks share its promise. Chunks in between that the cache already knows are
      // covered by it too, but aren't overwritten from it.
      if (!rest) {
        restStart = start;
        // The cache has the parts, not this whole.
        rest = documentPagesQuery.queryFn({ ...argument, pageRange: [start, pageCount] });
      }
      const whole = rest;
      // Page numbers become places in the shared answer. With chunks of 10 pages, 25 pages and the
      // first chunk cached, the request covers 10 to 25: the chunk at 10 is cut from 0 to 10, the
      // one at 20 begins at 10.
      const [from, to] = [start - restStart, pageRange[1] - restStart];
      chunks.push(
        viewerQueryClient.fetchQuery({
          queryKey,
          // Each piece is stored as the answer of its own chunk query, so hooks waiting for that
          // chunk get it. If the shared request fails, each of these queries fails with it.
          queryFn: async () => cutPages(await whole, from, to),
        }),
      );
    }
    await Promise.all(chunks);
  }, [previewKey, previewMetadata, pageCount]);
}

/**
 * The end is exclusive, and `slice` stops at the last page there is, so a short last chunk needs
 * no special case. Fonts aren't divided by page: each piece gets the whole record.
 */
function cutPages({ metadata, pageData }: DocData, from: number, to: number): DocData {
  return {
    ...(metadata && { metadata }),
    pageData: {
      fonts: pageData.fonts,
      text: pageData.text.slice(from, to),
      links: pageData.links.slice(from, to),
    },
  };
}
