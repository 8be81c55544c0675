import type { Canvas } from '@napi-rs/canvas';

/** A document whose pages can be drawn, whatever it was written with. */
export interface Paper {
  /** Width and height of each page, in its own units. */
  dimensions: (readonly [number, number])[];
  read(page: number): Promise<PageText>;
  /** @param scale pixels for each unit of the page */
  draw(page: number, scale: number): Promise<Canvas>;
  close(): Promise<void>;
}

export interface PageText {
  boxes: DocTextBox[];
  links: DocLink[];
  fonts: DocFont[];
}

/** A piece of a line. The names are those that clients know: there are thousands of these. */
export interface DocTextBox {
  /** The text, as it is read. */
  t: string;
  /** Left, baseline, width and height; upwards from the lower edge of the page. */
  r: number[];
  /** How far it is turned, in radians. */
  d?: number;
  /** Size of the font. */
  h: number;
  /** The font. */
  f: string;
}

export interface DocLink {
  /** An address, or the index of a page. */
  a: { ur: string } | { pn: number };
  r: number[];
}

export interface DocFont {
  f: string;
  family: string;
  bold: 0 | 1;
  italic: 0 | 1;
}

export class LockedDocumentError extends Error {
  override readonly name = 'LockedDocumentError';
}
