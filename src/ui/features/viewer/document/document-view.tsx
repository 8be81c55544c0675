/*
 * Puts a document on screen as slides or as a list of pages, with sidebar, search, zoom and keys
 * around them. The current page, the zoom and requests for a page live in the viewer store under
 * the preview key, where these parts meet. The size of the view and of the pages gives the fitting
 * scales; an effect stores them, and the view draws its pages once a scale can be read back. The
 * layouts report page changes through one callback, while the sidebar also files a request to go
 * there.
 */
import { useCallback, useEffect, useLayoutEffect, useMemo } from 'react';
import { useIntl } from 'react-intl';
import { useSetViewerHandles } from '../controls/viewer-handles.tsx';
import {
  fitScaleByPreviewKey,
  fitWidthScaleByPreviewKey,
  usePreviewScaleFactor,
  zoomOf,
} from '../controls/zoom.ts';
import { ZoomControls } from '../controls/zoom-controls.tsx';
import { handleOwnKeys } from '../keys/handle-own-keys.ts';
import { KeyboardBindings } from '../keys/keybinding-registry.tsx';
import { PreviewActionContext } from '../logging/action-context.ts';
import { PreviewPerfMark, previewPerfSession } from '../logging/preview-perf-session.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import {
  BrandingBackgroundWrapper,
  BrandingLogoAndSocialsWrapper,
  ContentHeader,
} from '../preview/content-frame.tsx';
import type { RendererProps } from '../preview/renderer-props.ts';
import type { DocMetadata } from '../queries/document-data.ts';
import { useActiveEditPlugin, usePluginActivationParams } from '../state/edit-plugin.ts';
import { isPresentationFile } from '../state/file-extensions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { isArchiveEntryKey } from '../state/preview-key.ts';
import { PreviewType } from '../state/preview-type.ts';
import { useViewerStore, useViewerValue } from '../state/viewer-store.ts';
import {
  currentPageOf,
  isPageSidebarOpenOf,
  pageRequestOf,
  useCurrentDocPageIndex,
} from './document-state.ts';
import * as styles from './document-view.css.ts';
import { FindInDocSearchBar } from './find/find-in-doc-search-bar.tsx';
import { useFindInDoc } from './find/use-find-in-doc.ts';
import { fitScales, isWideEnoughForPageSidebar, pageSidebarWidth } from './fit-scales.ts';
import { keepLook, lastLookAt } from './last-look.ts';
import { PageList } from './list/page-list.tsx';
import type { PageOptions } from './page/page-layers.tsx';
import { PageSidebar } from './sidebar/page-sidebar.tsx';
import { Slides } from './slides/slides.tsx';
import { useDocumentKeys } from './use-document-keys.ts';
import { usePageLoads } from './use-page-loads.ts';

export interface DocumentViewProps extends RendererProps {
  metadata: DocMetadata;
}

/** The pages of a document, with all that helps to read them. */
export function DocumentView(props: DocumentViewProps) {
  const { previewKey, previewMetadata, metadata, featureConfig, fileMetadata, branding } = props;
  const store = useViewerStore();
  const { logUserAction } = useFileViewerContext();
  // On phones a presentation is shown as a list of pages, too.
  const isPresentation = isPresentationFile(fileMetadata.file_name) && !featureConfig.mobile_web;
  const isSidebarOpen = useViewerValue(isPageSidebarOpenOf(previewKey));
  // Being open isn't enough, there must be room. This is settled before the fit, since the sidebar
  // takes width from the pages.
  const hasSidebar = isSidebarOpen && isWideEnoughForPageSidebar(props.width, PreviewType.SsrDoc);
  // Stores the scale that the next hook reads. In the first render that one may still be
  // undefined.
  const fit = useFitScales(props, isPresentation, hasSidebar);
  const scale = usePreviewScaleFactor();
  const find = useFindInDoc(previewKey, previewMetadata, metadata);
  const loads = usePageLoads(props, isPresentation);
  const isEditing = useActiveEditPlugin() !== undefined;
  // Marked once on mount, even if that render has returned null for want of a scale.
  useEffect(() => previewPerfSession.mark(PreviewPerfMark.FVSDK_DOC_CONTAINER_MOUNT), []);
  useStart(props);
  usePageForSelection();

  // Takes page changes from the layouts. It files no request for the page, unlike selectPage
  // below.
  const changePage = useCallback(
    (pageIndex: number, context: PreviewActionContext = PreviewActionContext.MouseWheel) => {
      // Leaving the context out counts as the mouse wheel; only another empty value changes the
      // page without a log entry.
      if (context) logUserAction(ViewerUserAction.PageJump, context);
      store.set(currentPageOf(previewKey), pageIndex);
    },
    [logUserAction, store, previewKey],
  );
  const selectPage = useCallback(
    (pageIndex: number) => {
      logUserAction(ViewerUserAction.SelectSidebarPage, PreviewActionContext.LeftRail);
      // The small pictures follow at once; the pages tell when they have come there.
      store.set(currentPageOf(previewKey), pageIndex);
      // A new object each time, so that picking the same page again still counts as a change.
      store.set(pageRequestOf(previewKey), { pageIndex });
    },
    [logUserAction, store, previewKey],
  );
  const options = usePageOptions(props);
  const keys = useDocumentKeys(() => find.open('keyboard'));
  // Stands below the hooks, which must run in each render. The effects run even after null, and
  // the fit they store brings the render that shows the pages.
  if (scale === undefined) return null;
  const endSearch = {
    key: 'Escape',
    callback() {
      find.close('keyboard');
      return true;
    },
  };

  // What both layouts need, so that slides and list get the same. The scale is a number from here
  // on.
  const pages = {
    previewKey,
    previewMetadata,
    metadata,
    scale,
    find,
    ...loads,
    fileName: fileMetadata.file_name,
    options,
  };
  const logo = (
    <BrandingLogoAndSocialsWrapper
      brandingLogoAndSocials={branding.brandingLogoAndSocials}
      isEditing={isEditing}
    />
  );
  // The document's keys go both to the registry and to the handler on the view. Escape is added to
  // the handler alone, and only while the search is open.
  return (
    <ContentHeader header={branding.header}>
      {featureConfig.mobile_web && <PageCounter count={metadata.pageCount} />}
      <KeyboardBindings name="preview_doc" keyboardBindings={keys} />
      <BrandingBackgroundWrapper
        brandingBackground={branding.brandingBackground}
        isEditing={isEditing}
      >
        {/* biome-ignore lint/a11y/noStaticElementInteractions: keys of what is in it */}
        <div
          className={styles.view}
          // Wherever the keyboard is in it: otherwise, Escape would close the whole document.
          onKeyDown={handleOwnKeys(find.isOpen ? [...keys, endSearch] : keys)}
        >
          {hasSidebar && (
            <PageSidebar
              dimensions={metadata.dimensions}
              previewMetadata={previewMetadata}
              onPageChange={selectPage}
            />
          )}
          {isPresentation ? (
            <Slides {...pages} fitScale={fit} onPageChange={changePage}>
              {logo}
            </Slides>
          ) : (
            <PageList {...pages} onPageChange={changePage}>
              {logo}
            </PageList>
          )}
          {find.isOpen && <FindInDocSearchBar find={find} />}
          <ZoomControls />
        </div>
      </BrandingBackgroundWrapper>
    </ContentHeader>
  );
}

/** Phones show no toolbar that would tell it. */
function PageCounter({ count }: { count: number }) {
  // Pages count from 0 in the store and from 1 for the reader: index 2 of 12 pages shows "3 / 12".
  const current = useCurrentDocPageIndex();
  const { formatNumber } = useIntl();
  return (
    <p className={styles.counter} data-testid="page-counter">
      {formatNumber(current + 1)} / {formatNumber(count)}
    </p>
  );
}

/**
 * Gathers what the pages need beyond their content. One overlay at most is passed on: the editor
 * goes before the highlighter, and that before comments. The object stays the same until one of
 * its parts changes.
 */
function usePageOptions(props: DocumentViewProps): PageOptions {
  const { previewKey, featureConfig, textHighlighters } = props;
  const activationParams = usePluginActivationParams();
  const settings = featureConfig.preview_types[PreviewType.SsrDoc];
  // Links work unless the settings for this type turn them off.
  const areLinksOff = settings?.disableHyperlinks ?? false;
  // Files in archives can't be changed.
  const overlay = isArchiveEntryKey(previewKey)
    ? undefined
    : (props.activeOverlayEditor ?? props.activeTextHighlighter ?? props.commentPlugin);
  return useMemo(
    () => ({ areLinksOff, overlay, activationParams, textHighlighters }),
    [areLinksOff, overlay, activationParams, textHighlighters],
  );
}

/**
 * Works out the fitting scales, stores them for the zoom controls and also returns the one for the
 * whole page, which the slides need even while another zoom is chosen.
 */
function useFitScales(
  { previewKey, metadata, featureConfig, width, height }: DocumentViewProps,
  isPresentation: boolean,
  hasSidebar: boolean,
): number {
  const store = useViewerStore();
  const settings = featureConfig.preview_types[PreviewType.SsrDoc];
  const { dimensions } = metadata;
  const { fit, fitWidth } = useMemo(() => {
    // The sidebar's width comes off first, so opening it gives a new fit.
    const free = width - (hasSidebar ? pageSidebarWidth : 0);
    return fitScales(dimensions, { width: free, height, settings, isPresentation });
  }, [dimensions, width, height, hasSidebar, settings, isPresentation]);
  // The store is written after the render, not during it, and before the browser paints.
  useLayoutEffect(() => {
    store.set(fitScaleByPreviewKey(previewKey), fit);
    store.set(fitWidthScaleByPreviewKey(previewKey), fitWidth);
  }, [store, previewKey, fit, fitWidth]);
  return fit;
}

/** Begins where the user was before or where the host says, with the sidebar as the user has left it. */
function useStart(props: DocumentViewProps): void {
  const { previewKey, ssrDocJumpToPageIndex: pageIndex } = props;
  // With 12 pages this is 11, so a remembered page 20 becomes 11. Without pages it's -1, which the
  // lower bound below lifts to 0.
  const lastPage = props.metadata.dimensions.length - 1;
  const store = useViewerStore();
  const { preferencesClient } = useFileViewerContext().optionalIOClients;
  useLayoutEffect(() => {
    // Without a stored choice the sidebar keeps its default, which is open.
    const isCollapsed = preferencesClient?.docSidebar?.getCollapsedState();
    if (isCollapsed !== undefined) store.set(isPageSidebarOpenOf(previewKey), !isCollapsed);
  }, [store, preferencesClient, previewKey]);
  useLayoutEffect(() => {
    // A remembered page 0 is passed over, as that is where a document starts anyway.
    const { zoom, page } = lastLookAt(previewKey);
    if (zoom) store.set(zoomOf(previewKey), zoom);
    // It may be shorter now.
    if (page) store.set(currentPageOf(previewKey), Math.min(page, Math.max(0, lastPage)));
    // Reads the store on leaving, so the latest zoom and page are kept, under the key of the
    // document being left. It also runs when the page count changes; the look is then restored at
    // once within the new count.
    return () => {
      keepLook(previewKey, {
        zoom: store.get(zoomOf(previewKey)),
        page: store.get(currentPageOf(previewKey)),
      });
    };
  }, [store, previewKey, lastPage]);
  useLayoutEffect(() => {
    // Compared with undefined because page 0 is a valid wish. As a request it is apart from the
    // restored page, and the layout carries it out.
    if (pageIndex !== undefined) store.set(pageRequestOf(previewKey), { pageIndex });
  }, [store, previewKey, pageIndex]);
}

/** Tells others on which page a selected text stands, if it is on one alone. */
function usePageForSelection(): void {
  const { setGetPageForSelection } = useSetViewerHandles();
  useEffect(() => {
    // A selection mostly ends in text nodes, which have no closest(), so the search begins at
    // their parent. Outside of a page the result is undefined.
    const pageOf = (node: Node | null) => {
      const element = node instanceof Element ? node : node?.parentElement;
      return element?.closest<HTMLElement>('[data-index]')?.dataset.index;
    };
    setGetPageForSelection(({ anchorNode, focusNode }) => {
      // Both ends must be on the same page: from index 3 to 3 gives 3, from 3 to 4 undefined. The
      // first check keeps two ends outside of all pages from counting as equal.
      const page = pageOf(anchorNode);
      return page !== undefined && page === pageOf(focusNode) ? Number(page) : undefined;
    });
    // Takes the callback back, so that nobody asks a document that is gone.
    return () => setGetPageForSelection();
  }, [setGetPageForSelection]);
}
