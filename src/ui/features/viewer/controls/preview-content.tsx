/*
 * Wraps a preview in a frame that adds swipe and tap gestures and the floating tools, and runs the
 * slideshow's timer. On entering full screen it copies the host's preference into the store value
 * for hidden tools, and that value then decides what floats over the children. Swipes, taps and
 * the timer work through the same flip actions and state hooks as the other controls.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { useCurrentFile } from '../state/current-file.ts';
import { useFileFlipActions } from '../state/file-actions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { PreviewType } from '../state/preview-type.ts';
import { useViewerStore, useViewerValue } from '../state/viewer-store.ts';
import { FullscreenRightSection, ShowToolsButton } from './floating-tools.tsx';
import * as styles from './preview-content.css.ts';
import {
  areToolsHiddenAtom,
  isFullScreenPreviewAtom,
  isSlideshowActiveAtom,
  slideshowIntervalAtom,
  useFullscreenTapHandler,
} from './tools-state.ts';
import { useTouchGestures } from './use-touch-gestures.ts';

/** The frame around every preview. */
export function PreviewContent({ children }: { children: ReactNode }) {
  const { mobile_web: isMobile } = useFileViewerContext().featureConfig;
  const { flipToNextFile, flipToPreviousFile } = useFileFlipActions();
  const isFullScreen = useViewerValue(isFullScreenPreviewAtom);
  const areToolsHidden = useViewerValue(areToolsHiddenAtom);
  useToolsPreference(isFullScreen);
  useSlideshowAdvance();
  // A swipe to the left goes forward, as if the next file were pulled in from the right.
  const gestures = useTouchGestures({
    onSwipeLeft: () => flipToNextFile(PreviewActionContext.SurfaceGesture),
    onSwipeRight: () => flipToPreviousFile(PreviewActionContext.SurfaceGesture),
    onTap: useFullscreenTapHandler(),
  });
  // The frame can take the focus only on mobile web, where the floating tools are left out.
  return (
    <div className={styles.frame} tabIndex={isMobile ? 0 : undefined} {...gestures}>
      {areToolsHidden &&
        !isMobile &&
        (isFullScreen ? <FullscreenRightSection /> : <ShowToolsButton />)}
      {children}
    </div>
  );
}

/** Full screen begins with the tools as the user wants them there. A slideshow has its own. */
function useToolsPreference(isFullScreen: boolean): void {
  const store = useViewerStore();
  const { logUserAction, optionalIOClients } = useFileViewerContext();
  const { preferencesClient } = optionalIOClients;
  useEffect(() => {
    // Read with get, not subscribed to: the start or end of a slideshow doesn't run this again and
    // overwrite what the user has chosen since.
    if (!isFullScreen || store.get(isSlideshowActiveAtom)) return;
    // A host that keeps no preference gets visible tools.
    const areHidden = preferencesClient?.ui?.toolsAreHiddenInFullscreen() ?? false;
    const action = areHidden ? ViewerUserAction.HideTools : ViewerUserAction.ShowTools;
    logUserAction(action, PreviewActionContext.UserPreference);
    store.set(areToolsHiddenAtom, areHidden);
  }, [store, isFullScreen, preferencesClient, logUserAction]);
}

/** Each file has all of its time. Videos last as long as they last. */
function useSlideshowAdvance(): void {
  const { previewKey, preview } = useCurrentFile();
  const { flipToNextSlideshowFile } = useFileFlipActions();
  const interval = useViewerValue(slideshowIntervalAtom);
  const latest = useRef(flipToNextSlideshowFile);
  // Runs after each render, so the timer calls the newest action without having to start over when
  // that function changes.
  useEffect(() => {
    latest.current = flipToNextSlideshowFile;
  });
  const isVideo = preview.previewType === PreviewType.Video;
  const file = previewKey?.serialized;
  // The file is a dependency so that each flip restarts the timer. With an interval of 5000, a
  // flip by hand at 3000 puts the next one at 8000, not at 5000.
  useEffect(() => {
    // No timer without an interval or a file, nor for a video, which this hook leaves in place
    // however long it plays.
    if (interval === undefined || isVideo || file === undefined) return;
    const timer = setInterval(() => latest.current(PreviewActionContext.Slideshow), interval);
    return () => clearInterval(timer);
  }, [interval, isVideo, file]);
}
