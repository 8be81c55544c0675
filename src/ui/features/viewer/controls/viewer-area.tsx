import type { ReactNode } from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { useViewerValue } from '../state/viewer-store.ts';
import { isFullScreenPreviewAtom, useFollowFullScreen } from './tools-state.ts';
import * as styles from './viewer-area.css.ts';

/** All that the host has in the viewer. It leaves its place when the user wants it on all of the screen. */
export function ViewerArea({ children }: { children: ReactNode }) {
  const isFullScreen = useViewerValue(isFullScreenPreviewAtom);
  useFollowFullScreen();
  return (
    <div className={joinClasses(styles.area, isFullScreen && styles.fullScreen)}>{children}</div>
  );
}
