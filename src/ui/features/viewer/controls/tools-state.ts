import { atom } from 'jotai';
import { useCallback, useEffect } from 'react';
import { sharedLinkInfoAtom, useCurrentFile } from '../state/current-file.ts';
import { useActiveEditPlugin } from '../state/edit-plugin.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { PreviewType } from '../state/preview-type.ts';
import { useViewerStore, useViewerValue } from '../state/viewer-store.ts';

export const isFullScreenPreviewAtom = atom(false);
/** Only what floats over the preview is there then. */
export const areToolsHiddenAtom = atom(false);
export const isSlideshowActiveAtom = atom(false);
export const isSlideshowPausedAtom = atom(false);

/** Milliseconds for which a slideshow stays at a file. */
export const slideshowDurations = [2000, 3000, 5000, 8000, 15_000, 30_000, 60_000] as const;
export const slideshowDurationMsAtom = atom<number>(5000);

/** Hosts set it where the time isn't the user's to choose. */
export const isSlideshowDurationLockedAtom = atom(false);

/** Milliseconds until the next file comes by itself; undefined when none does. */
export const slideshowIntervalAtom = atom((get) =>
  get(isSlideshowActiveAtom) && !get(isSlideshowPausedAtom)
    ? get(slideshowDurationMsAtom)
    : undefined,
);

/** Only files that others follow make a slideshow. Who has a link has no others. */
export function useIsSlideshowOffered(): boolean {
  const { featureConfig } = useFileViewerContext();
  const isLink = useViewerValue(sharedLinkInfoAtom) !== undefined;
  const isEditing = useActiveEditPlugin() !== undefined;
  return featureConfig.file_flipping && !isLink && !isEditing;
}

/** Gives what makes the viewer as large as the screen, and small again. */
export function useToggleFullScreen(): () => void {
  const store = useViewerStore();
  return useCallback(() => {
    const isOn = !store.get(isFullScreenPreviewAtom);
    store.set(isFullScreenPreviewAtom, isOn);
    if (isOn) {
      // All of the page, or menus would lie below. Refused, the viewer fills the window.
      document.documentElement.requestFullscreen().catch(() => {});
    } else if (document.fullscreenElement) {
      document.exitFullscreen().catch(() => {});
    }
  }, [store]);
}

/** The browser leaves full screen by itself, such as with Escape. That ends a slideshow, too. */
export function useFollowFullScreen(): void {
  const store = useViewerStore();
  useEffect(() => {
    const follow = () => {
      if (document.fullscreenElement) return;
      store.set(isFullScreenPreviewAtom, false);
      if (!store.get(isSlideshowActiveAtom)) return;
      store.set(isSlideshowActiveAtom, false);
      store.set(areToolsHiddenAtom, false);
    };
    document.addEventListener('fullscreenchange', follow);
    return () => document.removeEventListener('fullscreenchange', follow);
  }, [store]);
}

/** Who taps a file on a phone sees nothing else. */
export function useFullscreenTapHandler(): (() => void) | undefined {
  const { featureConfig } = useFileViewerContext();
  const toggle = useToggleFullScreen();
  const type = useCurrentFile().preview.previewType;
  return featureConfig.mobile_web && !untapped.has(type) ? toggle : undefined;
}

const untapped: ReadonlySet<PreviewType> = new Set([
  ...[PreviewType.Video, PreviewType.Audio, PreviewType.Error, PreviewType.Loading],
]);
