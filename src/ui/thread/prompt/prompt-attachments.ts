import type { ReactNode } from 'react';

/** What the user gives the assistant to read. `usePromptSources` of the feature "sources" makes it. */
export interface PromptAttachments {
  /** Above the text: what is attached, how far uploads are, and what went wrong with them. */
  list: ReactNode;
  /** The button that attaches something. */
  addButton: ReactNode;
  /** What is attached makes a message also without text. */
  hasOwnContent?: boolean;
  /** Some of it is still being read: what is sent waits for that. */
  isReading?: boolean;
  /** Files that couldn't be taken. With another one, the user has to see to that before anything is sent. */
  failureCount?: number;
  /** Takes files that were dropped or pasted. */
  addFiles?: (files: File[]) => void;
  /** Lies over the conversation while files are dragged above it. */
  dropOverlay?: ReactNode;
}
