import type { RefObject } from 'react';
import type { CoworkFileTarget } from '../page/open-session.ts';
import type { SelectedLines } from './active-file.ts';

export interface FilePreviewPaneProps {
  /** Another file gets another pane. */
  file: CoworkFileTarget;
  onClose: () => void;
  /** Undefined when nothing is selected. */
  onSelectLines: (lines: SelectedLines | undefined) => void;
  /**
   * While there is something in here that would be lost, this holds a function that asks the user, and then
   * perhaps runs what it gets. The page calls it before it closes the file or opens another one.
   */
  leaveRef: RefObject<((leave: () => void) => void) | null>;
}

/** A file or folder of the session, beside the chat. */
export function FilePreviewPane(_: FilePreviewPaneProps) {
  return null;
}
