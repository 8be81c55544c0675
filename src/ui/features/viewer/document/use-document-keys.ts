import { useEffect, useMemo, useRef } from 'react';
import { useZoomStep } from '../controls/zoom.ts';
import type { KeyBinding } from '../keys/key-binding.ts';
import { zoomKeyBindings } from '../keys/zoom-key-bindings.ts';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';

/** Zoom and search by keyboard. They stay the same. */
export function useDocumentKeys(openFind: () => void): readonly KeyBinding[] {
  const { logUserAction } = useFileViewerContext();
  const step = useZoomStep();
  const run = (isIn: boolean) => {
    step(isIn);
    const action = isIn ? ViewerUserAction.ZoomIn : ViewerUserAction.ZoomOut;
    logUserAction(action, PreviewActionContext.Keyboard);
  };
  const latest = useRef({ run, openFind });
  useEffect(() => {
    latest.current = { run, openFind };
  });
  return useMemo(
    () => [
      ...zoomKeyBindings({
        zoomIn: () => latest.current.run(true),
        zoomOut: () => latest.current.run(false),
      }),
      {
        key: 'f',
        osModifierKey: true,
        callback() {
          latest.current.openFind();
          return true;
        },
      },
    ],
    [],
  );
}
