import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';

export type FormatAction =
  | 'bold'
  | 'italic'
  | 'underline'
  | 'strikethrough'
  | 'h1'
  | 'h2'
  | 'h3'
  | 'link'
  | 'list'
  | 'table'
  /** Only a line between two groups. */
  | 'divider';

export interface FormatToolbarProps {
  /** In the order of the buttons. */
  formatActions: readonly FormatAction[];
  logComposeEvent: LogComposeEvent;
  /** For a bar that floats above the text. */
  inverse?: boolean;
  assistRequestId?: string | undefined;
}
