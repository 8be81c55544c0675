import type { ReactNode } from 'react';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import type { SelectionAction } from '../toolbars/selection-actions.ts';

export interface ComposeEditorProps {
  markdownContent: string;
  onChangeContent: (markdown: string) => void;
  isWaitingForResponse: boolean;
  isStreaming?: boolean;
  onTriggerSelectionAction: (action: SelectionAction) => void;
  /** Only formats are offered for what is selected. */
  disableSelectionActions?: boolean;
  /** Shows the user's templates and tones. */
  openLibrary: (tab: 'templates' | 'tones') => void;
  /** At the end of the toolbar. */
  additionalToolbarButtons?: ReactNode;
  /** The editor has the window for itself. */
  isFullPage?: boolean;
  logComposeEvent: LogComposeEvent;
  /** Of the answer that wrote the draft. */
  assistRequestId?: string | undefined;
}
