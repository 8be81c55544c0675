import { useCallback } from 'react';
import { useCurrentFile } from '../state/current-file.ts';
import { perPreview, useViewerStore, useViewerValue } from '../state/viewer-store.ts';

export type Zoom =
  | { zoomType: 'fitToPage' }
  /** 1 is 100 %. */
  | { zoomType: 'zoomPercent'; newZoom: number };

/** 1 is 100 %. */
export const zoomLevels = [0.25, 0.5, 0.75, 1, 1.5, 2, 3, 4] as const;

export const zoomOf = perPreview<Zoom>({ zoomType: 'fitToPage' });

/** The scale at which all of a preview is seen, and the one that fills its width. Renderers set them. */
export const fitScaleByPreviewKey = perPreview<number | undefined>(undefined);
export const fitWidthScaleByPreviewKey = perPreview<number | undefined>(undefined);

/** 1 is 100 %. Undefined until the renderer has told which scale fits. */
export function usePreviewScaleFactor(): number | undefined {
  const { previewKey } = useCurrentFile();
  const zoom = useViewerValue(zoomOf(previewKey));
  const fitting = useViewerValue(fitScaleByPreviewKey(previewKey));
  return zoom.zoomType === 'zoomPercent' ? zoom.newZoom : fitting;
}

export function useSetZoom(): (zoom: Zoom) => void {
  const store = useViewerStore();
  const { previewKey } = useCurrentFile();
  return useCallback((zoom) => store.set(zoomOf(previewKey), zoom), [store, previewKey]);
}

/** Gives what goes to the next level, in or out. */
export function useZoomStep(): (isIn: boolean) => void {
  const setZoom = useSetZoom();
  const scale = usePreviewScaleFactor();
  return useCallback(
    (isIn) => {
      const next = scale === undefined ? undefined : nextZoomLevel(scale, isIn);
      if (next !== undefined) setZoom({ zoomType: 'zoomPercent', newZoom: next });
    },
    [setZoom, scale],
  );
}

/** Undefined at the end of the levels. */
export function nextZoomLevel(scale: number, isIn: boolean): number | undefined {
  // A scale that fits may be a hair beside a level.
  const least = 0.005;
  return isIn
    ? zoomLevels.find((level) => level > scale + least)
    : zoomLevels.findLast((level) => level < scale - least);
}
