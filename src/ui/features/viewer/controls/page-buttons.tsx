/*
 * Offers buttons for the previous and next page when the current document has more than one. The
 * page count comes from the pages query and the current page from the document's state. A click
 * doesn't scroll anything itself: it logs the jump and leaves a page request in the store under
 * the file's preview key.
 */
import { ChevronDown, ChevronUp } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { pageRequestOf, useCurrentDocPageIndex } from '../document/document-state.ts';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { hasPages } from '../queries/document-data.ts';
import { docPageChunkRange, documentPagesQuery } from '../queries/document-pages-query.ts';
import { useCurrentFile } from '../state/current-file.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { useViewerStore } from '../state/viewer-store.ts';
import { ToolbarIcon } from './toolbar-icon.tsx';

const Previous = createGlyph(ChevronUp);
const Next = createGlyph(ChevronDown);

/** Turns the pages of a document that has several. */
export function PageButtons() {
  const { t } = useTranslation();
  const count = useDocPageCount();
  const current = useCurrentDocPageIndex();
  const jump = useJumpToDocPage();
  // Comes after the hooks, which must run in the same order on each render.
  if (count <= 1) return null;
  // Page indexes start at 0. With 3 pages, Previous is off at index 0 and Next at index 2, so a
  // jump stays within 0 to 2.
  return (
    <>
      <ToolbarIcon
        label={t('previous_page')}
        icon={Previous}
        disabled={current <= 0}
        onClick={() => jump(current - 1, PreviewActionContext.Toolbar)}
      />
      <ToolbarIcon
        label={t('next_page')}
        icon={Next}
        disabled={current >= count - 1}
        onClick={() => jump(current + 1, PreviewActionContext.Toolbar)}
      />
    </>
  );
}

/** 0 for everything but documents, and until it's known. */
function useDocPageCount(): number {
  const { previewKey, preview, metadata } = useCurrentFile();
  // The count is in the metadata of the answer, so the first chunk is asked for whatever page is
  // in view. Files without pages pass undefined and end up with 0.
  const { data } = documentPagesQuery.useQuery(
    previewKey && hasPages(preview, metadata?.file_name)
      ? { previewKey, previewMetadata: preview, pageRange: docPageChunkRange(0) }
      : undefined,
  );
  // One entry of dimensions stands for one page.
  return data?.metadata?.dimensions.length ?? 0;
}

function useJumpToDocPage(): (pageIndex: number, context: PreviewActionContext) => void {
  const store = useViewerStore();
  const { previewKey } = useCurrentFile();
  const { logUserAction } = useFileViewerContext();
  return (pageIndex, context) => {
    logUserAction(ViewerUserAction.PageJump, context);
    // A new object each time, so asking for the same page again is still a new value in the store.
    store.set(pageRequestOf(previewKey), { pageIndex });
  };
}
