import { listOf, number, type Reader, recordOf, text, valuesOf } from '#api/readers/fields.ts';
import type { DocumentContent, PreviewRecord } from '#api/records/preview.ts';
import { getFileExtension } from '../state/file-extensions.ts';

/** A document as far as it's loaded. */
export interface DocData {
  /** Comes with the first pages. */
  metadata?: DocMetadata;
  pageData: DocPageData;
}

export interface DocMetadata {
  /** 0 while the document is locked. */
  pageCount: number;
  /** Width and height of each page, in its own units. */
  dimensions: readonly (readonly [width: number, height: number])[];
  needsPassword: boolean;
  isPasswordProtected: boolean;
}

/** Of some pages, in their order. */
export interface DocPageData {
  text: readonly (readonly DocTextBox[] | undefined)[];
  links: readonly (readonly DocLink[] | undefined)[];
  /** The fonts of the text boxes, by what their `f` says. */
  fonts: Readonly<Record<string, DocFont>>;
}

/** The names are the cloud's: there are thousands of these. */
export interface DocTextBox {
  /** The text, in the order in which it is read. */
  t: string;
  /** Left, bottom, width and height; upwards from the lower edge of the page. */
  r: readonly number[];
  /** How far it is turned, in radians. */
  d?: number;
  /** The size of the font, in the page's units. */
  h?: number;
  f?: string;
}

export interface DocLink {
  /** An address, or the index of a page. */
  a: { ur?: string; pn?: number };
  r: readonly number[];
}

export interface DocFont {
  fontFamily: string;
  isBold: boolean;
  isItalic: boolean;
}

/** What the cloud answers about some pages. */
export const readDocAnswer = recordOf<{
  metadata?: { page_count?: number; dimensions?: number[][] };
  text?: {
    fonts?: { f?: string; family?: string; bold?: number; italic?: number }[];
    /** The data of pages, by the index of the page. */
    pages?: Record<string, DocTextBox[]>;
    links?: Record<string, DocLink[]>;
  };
}>({
  metadata: recordOf({ page_count: number, dimensions: listOf(listOf(number)) }),
  text: recordOf({
    fonts: listOf(recordOf({ f: text, family: text, bold: number, italic: number })),
    pages: valuesOf(listOf(readTextBox())),
    links: valuesOf(listOf(readLink())),
  }),
});

/** The contents of a document, if it can be drawn as pages. */
export function documentContentOf(preview: PreviewRecord | undefined): DocumentContent | undefined {
  const content = preview?.content;
  return content?.['.tag'] === 'ssr_doc' || content?.['.tag'] === 'cloud_doc' ? content : undefined;
}

/** Whether the cloud has drawn pages. Documents that are written in a browser may have only an address. */
export function hasPages(preview: PreviewRecord | undefined, fileName?: string): boolean {
  const { text_url_tmpl, image_url_tmpl } = documentContentOf(preview) ?? {};
  return Boolean(text_url_tmpl && image_url_tmpl) && !isWebTable(preview, fileName);
}

/** Pages would cut a table into pieces. */
export function isWebTable(preview: PreviewRecord | undefined, fileName?: string): boolean {
  return Boolean(preview?.preview_url) && getFileExtension(fileName) === 'gsheet';
}

function readTextBox(): Reader<DocTextBox> {
  const read = recordOf<Partial<DocTextBox>>({
    t: text,
    r: rectangle,
    d: number,
    h: number,
    f: text,
  });
  return (value) => {
    const box = read(value);
    return box?.t !== undefined && box.r ? { ...box, t: box.t, r: box.r } : undefined;
  };
}

function readLink(): Reader<DocLink> {
  const read = recordOf<Partial<DocLink>>({ a: recordOf({ ur: text, pn: number }), r: rectangle });
  return (value) => {
    const { a, r } = read(value) ?? {};
    return a && r ? { a, r } : undefined;
  };
}

function rectangle(value: unknown): readonly number[] | undefined {
  const sides = listOf(number)(value);
  return sides?.length === 4 ? sides : undefined;
}
