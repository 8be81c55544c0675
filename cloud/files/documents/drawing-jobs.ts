import type { DocFont, DocLink, DocTextBox } from './paper.ts';

/** What the drawing thread is asked. */
export type DrawingJob = DocumentFile &
  (
    | { kind: 'text'; start: number; end: number }
    | { kind: 'page'; page: number; size: PageSize }
    | { kind: 'picture'; width: number }
    /** As a web page. */
    | { kind: 'table' }
  );

export interface DocumentFile {
  /** The same for the same contents and password. */
  key: string;
  extension: string;
  bytes: Uint8Array;
  password?: string | undefined;
}

/** Pixels, or percents of the page's own size. */
export type PageSize = { width: number } | { scale: number };

export type DrawingResult =
  { text: DocumentText } | { image: Uint8Array<ArrayBuffer> } | { page: Uint8Array<ArrayBuffer> };

export interface DrawingFailure {
  /** "locked" also when the password is wrong; "excessive" when it takes too much time or memory. */
  failure: 'locked' | 'unreadable' | 'excessive';
}

/** As clients get it; the names are theirs. */
export interface DocumentText {
  metadata: { page_count: number; dimensions: (readonly [number, number])[] };
  text: {
    fonts: DocFont[];
    /** By the index of the page. */
    pages: Record<number, DocTextBox[]>;
    links: Record<number, DocLink[]>;
  };
}
