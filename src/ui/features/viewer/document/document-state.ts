import { useCurrentFile } from '../state/current-file.ts';
import { perPreview, useViewerValue } from '../state/viewer-store.ts';

/** Wants a page shown. The layout takes it back once it has gone there. */
export interface PageRequest {
  pageIndex: number;
  /** What of the page comes to the middle: units from its top, or a share of its height. */
  offset?:
    | { offsetType: 'absolute'; centerOnYOffset: number }
    | { offsetType: 'percentage'; centerOnYPercentageOffset: number };
}

export const pageRequestOf = perPreview<PageRequest | undefined>(undefined);

/** The page that the user is at. */
export const currentPageOf = perPreview(0);

/** Whether the small pictures of the pages are wanted. They show where there is room. */
export const isPageSidebarOpenOf = perPreview(true);

export function useCurrentDocPageIndex(): number {
  return useViewerValue(currentPageOf(useCurrentFile().previewKey));
}
