/*
 * Draws a scrolling column in which only a window of pages around the current one is mounted,
 * while the list has the full height of the document, so that the scroll bar is right.
 * usePagePlace turns scrolling into page numbers and offsets. Keys and internal links don't scroll
 * to a page themselves: they put a request into the viewer store, which usePagePlace reads and
 * carries out. Search hits are handed to the pages they belong to, and copying may first fetch the
 * text of all pages.
 */
import { type ReactNode, useCallback, useRef } from 'react';
import { copyAll, selectAllWithin } from '../../controls/copy-all.ts';
import { useTakeLostFocus } from '../../controls/use-take-lost-focus.ts';
import { KeyboardBindings } from '../../keys/keybinding-registry.tsx';
import type { DocMetadata } from '../../queries/document-data.ts';
import { useFetchAllPageData, useRetrievePages } from '../../queries/use-document-pages.ts';
import type { PreviewKey } from '../../state/preview-key.ts';
import type { PreviewState } from '../../state/preview-state.ts';
import { useSetViewerValue } from '../../state/viewer-store.ts';
import { pageRequestOf } from '../document-state.ts';
import type { FindInDocument } from '../find/use-find-in-doc.ts';
import { DocPage } from '../page/doc-page.tsx';
import type { PageEvents, PageOptions } from '../page/page-layers.tsx';
import { copyPageText, textOfBoxes } from '../text/copy-text.ts';
import * as styles from './page-list.css.ts';
import { useListKeys } from './use-list-keys.ts';
import { usePagePlace } from './use-page-place.ts';

/** Pages before and after the current one that are drawn, and those that have their pictures and words. */
const drawnPages = 11;
/**
 * Counted from the rested page, not the current one, so a fast scroll through the document doesn't
 * start loading everything on its way. With 3, up to seven pages are wanted: page 20 wants 17 to
 * 23.
 */
const wantedPages = 3;

export interface PagesProps extends Omit<PageEvents, 'onInternalLinkClicked'> {
  previewKey: PreviewKey;
  previewMetadata: PreviewState;
  metadata: DocMetadata;
  scale: number;
  find: FindInDocument;
  fileName: string;
  options: PageOptions;
  /** Called when the user has come to another page. */
  onPageChange: (pageIndex: number) => void;
}

export interface PageListProps extends PagesProps {
  /** What a host draws among the pages. */
  children: ReactNode;
}

/** All pages of a document, one below the other. Only those near the user are there. */
export function PageList(props: PageListProps) {
  const { previewKey, previewMetadata, metadata, scale, find, options } = props;
  const { dimensions } = metadata;
  const viewport = useRef<HTMLElement>(null);
  useTakeLostFocus(viewport, find.isOpen);
  const request = useSetViewerValue(pageRequestOf(previewKey));
  const { places, current, rested } = usePagePlace({
    viewport,
    previewKey,
    dimensions,
    scale,
    onPageChange: props.onPageChange,
  });
  // Keeps its identity between renders, as the key bindings are memoized on it and each memoized
  // DocPage gets it as a prop.
  const goToPage = useCallback((pageIndex: number) => request({ pageIndex }), [request]);
  const bindings = useListKeys(viewport, current, dimensions.length, goToPage);

  const retrievePages = useRetrievePages(previewKey, previewMetadata, dimensions.length);
  const fetchAllPages = useFetchAllPageData(previewKey, previewMetadata, dimensions.length);
  // The fetch has to end before the pages are read, or those the user never came near would be
  // missing from the copy. A page without boxes is read as an empty list, so the others keep their
  // order.
  const readAll = async () => {
    await fetchAllPages();
    return retrievePages()
      .map((boxes = []) => textOfBoxes(boxes))
      .join('\n');
  };

  // On page 5 this is 0 and pages 0 to 16 are drawn; on page 20 it is 9 and pages 9 to 31 are. The
  // far end needs no limit, as slice stops at the last page.
  const first = Math.max(0, current - drawnPages);
  const { result } = find;
  return (
    <section
      ref={viewport}
      className={styles.viewport}
      aria-label={props.fileName}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls by keyboard
      tabIndex={0}
      data-preview-viewport=""
      data-testid="preview-viewport"
      onKeyDown={selectAllWithin}
      onCopy={(event) => copyAll(event, readAll) || copyPageText(event)}
    >
      <KeyboardBindings name="preview_pdf" keyboardBindings={bindings} />
      <div className={styles.list} style={{ height: places.height, minWidth: places.width + 16 }}>
        {props.children}
        {dimensions.slice(first, current + drawnPages + 1).map((dimension, offset) => {
          // The index in the document, not in the slice. As the key, it lets a page keep its state
          // while the window moves over it.
          const index = first + offset;
          // Undefined on pages without hits. Those get no currentHit either, so stepping from hit
          // to hit doesn't change their props.
          const hits = result?.parts.get(index);
          return (
            <div key={index} className={styles.place} style={{ top: places.tops[index] }}>
              <DocPage
                previewKey={previewKey}
                previewMetadata={previewMetadata}
                dimension={dimension}
                scale={scale}
                options={options}
                viewport={viewport}
                hits={hits}
                pageIndex={index}
                isWanted={Math.abs(index - rested) <= wantedPages}
                currentHit={hits && result?.current}
                onPictureLoad={props.onPictureLoad}
                onPictureError={props.onPictureError}
                onInternalLinkClicked={goToPage}
              />
            </div>
          );
        })}
      </div>
    </section>
  );
}
