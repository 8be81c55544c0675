/*
 * Supplies key bindings that zoom by a step and log it as a keyboard action. The array is made
 * once, and its callbacks reach the newest step and logger through a ref that is renewed after
 * each render.
 */
import { useEffect, useMemo, useRef } from 'react';
import { useZoomStep } from '../controls/zoom.ts';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import type { KeyBinding } from './key-binding.ts';
import { zoomKeyBindings } from './zoom-key-bindings.ts';

/** The keys that make a preview larger and smaller. They stay the same. */
export function useZoomKeys(): readonly KeyBinding[] {
  const { logUserAction } = useFileViewerContext();
  const step = useZoomStep();
  const run = (isIn: boolean) => {
    step(isIn);
    const action = isIn ? ViewerUserAction.ZoomIn : ViewerUserAction.ZoomOut;
    logUserAction(action, PreviewActionContext.Keyboard);
  };
  const latest = useRef(run);
  useEffect(() => {
    latest.current = run;
  });
  // A new array would make KeyboardBindings register again, which would move these shortcuts to
  // the end, ahead of others for the same keys.
  return useMemo(
    () =>
      zoomKeyBindings({
        zoomIn: () => latest.current(true),
        zoomOut: () => latest.current(false),
      }),
    [],
  );
}
