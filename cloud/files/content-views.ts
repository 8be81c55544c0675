import { decodeText } from '#runtime/text/decode-text.ts';
import { drawMarkdown } from '../server/draw-markdown.ts';
import { drawMail } from './draw-mail.ts';
import { findFilm } from './find-film.ts';
import { mediaTypeOf } from './media-types.ts';
import { drawWebDocument } from './web-document.ts';
import { listArchive } from './zip-archive.ts';

interface View {
  body: Uint8Array<ArrayBuffer>;
  type: string;
}

export type ViewName = keyof typeof contentViews;

/** What clients get of a file: itself, or something made from it. */
export const contentViews = {
  file: (content: Uint8Array<ArrayBuffer>, name: string): View => ({
    body: content,
    type: mediaTypeOf(name),
  }),
  /** A text with headings and lists as a web page. */
  page: async (content: Uint8Array<ArrayBuffer>): Promise<View> => ({
    body: toBytes(await drawMarkdown(decodeText(content))),
    type: 'text/html; charset=utf-8',
  }),
  mail: (content: Uint8Array<ArrayBuffer>): View => ({
    body: toBytes(drawMail(content)),
    type: 'text/html; charset=utf-8',
  }),
  document: (content: Uint8Array<ArrayBuffer>): View => ({
    body: toBytes(drawWebDocument(decodeText(content))),
    type: 'text/html; charset=utf-8',
  }),
  /** The film at the end of a motion photo. */
  film: (content: Uint8Array<ArrayBuffer>): View => ({
    body: content.subarray(findFilm(content)?.offset),
    type: 'video/mp4',
  }),
  /** The list of what is in an archive. */
  archive: (content: Uint8Array<ArrayBuffer>): View => ({
    body: toBytes(JSON.stringify(listArchive(content))),
    type: 'application/json',
  }),
} as const;

function toBytes(text: string): Uint8Array<ArrayBuffer> {
  return new TextEncoder().encode(text);
}
