/*
 * Turns a stored file, or a file inside an archive, into the record that a client needs to show
 * it. Both ways in lead to previewOf, which goes by the extension first, then by the media type,
 * and last by the bytes. Many kinds carry little more than an address for one revision and view,
 * while links, Markdown and pictures are read here through CloudFiles. The revision of the entry
 * decides which state of the file is described.
 */
import type {
  ArchiveFile,
  ImageContent,
  PreviewContent,
  PreviewRecord,
} from '#api/records/preview.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { decodeText } from '#runtime/text/decode-text.ts';
import { type PictureSize, readPictureSize } from '../assistant/uploads/picture-size.ts';
import { CloudError } from '../cloud-error.ts';
import type { RequestContext } from '../request-context.ts';
import { CloudFiles } from './cloud-files.ts';
import { documentContent } from './documents/document-pages.ts';
import { isLockedOfficeFile } from './documents/locked-office-file.ts';
import { contentAddress } from './downloads.ts';
import { sizeOfDrawing } from './drawing-size.ts';
import { findFilm } from './find-film.ts';
import { isAnimation } from './is-animation.ts';
import { extensionOf, mediaTypeOf } from './media-types.ts';
import type { Content } from './open-contents.ts';
import { recordingContent } from './recordings/recording-content.ts';
import { nameOf, type StoredEntry } from './stored-entry.ts';
import { readFromArchive } from './zip-archive.ts';

/** What clients need to show a file, or why there is nothing. */
export function previewOfFile(
  { name, rev = '' }: StoredEntry,
  context: RequestContext,
): { preview: PreviewRecord } | { err: Tagged } {
  // The name alone decides here, before any contents are read, whatever the extension is.
  const refusal = refusals.find(([sign]) => name.includes(sign));
  if (refusal) return { err: { '.tag': refusal[1] } };
  const preview = previewOf(name, { rev }, context);
  return preview ? { preview } : { err: { '.tag': 'unsupported_file_error' } };
}

/** What files with these in their names are refused with, to see what clients do then. */
const refusals = [
  ['(encrypted)', 'encrypted_file_error'],
  ['(uploading)', 'content_not_uploaded'],
  ['(damaged)', 'internal_error'],
] as const;

/** Of files in an archive, by their paths in it. */
export function previewsInArchive(
  { rev = '' }: StoredEntry,
  subpaths: readonly string[],
  context: RequestContext,
): ArchiveFile[] {
  // Keeps the order of the subpaths. Where there is no preview, the key is left out.
  return subpaths.map((subpath) => {
    const filename = nameOf(subpath);
    const preview = previewInArchive(filename, { rev, subpath }, context);
    return { subpath, filename, ...(preview && { preview }) };
  });
}

/** One that is too large or damaged has none. The others in its folder, which are asked for along with it, do. */
function previewInArchive(...file: Parameters<typeof previewOf>): PreviewRecord | undefined {
  try {
    return previewOf(...file);
  } catch (error) {
    // Only a CloudError becomes a missing preview. Anything else goes on to the caller and ends
    // the whole batch.
    if (error instanceof CloudError) return undefined;
    throw error;
  }
}

/**
 * Undefined means that there is no way to show the file: previewOfFile makes an
 * unsupported_file_error of it, previewsInArchive an entry without a preview. The subpath in the
 * content, if there is one, goes into the addresses along with the revision.
 */
function previewOf(
  name: string,
  content: Content,
  context: RequestContext,
): PreviewRecord | undefined {
  const extension = extensionOf(name);
  const address = (view?: Content['view']) =>
    contentAddress({ ...content, ...(view && { view }) }, context);
  const of = (shown: PreviewContent, preview_url?: string): PreviewRecord => ({
    ...(preview_url && { preview_url }),
    ...(extension && { file_type_extension: `.${extension}` }),
    content: shown,
  });
  // A case here wins over the media type, which only counts for extensions that aren't listed.
  switch (extension) {
    case 'csv':
    case 'tsv':
      return of({ '.tag': 'excel' }, address('table'));
    case 'htm':
    case 'html':
      return of({ '.tag': 'raw_html' }, address());
    case 'eml':
      return of({ '.tag': 'raw_html' }, address('mail'));
    case 'scrivo':
      return of({ '.tag': 'raw_html' }, address('document'));
    case 'zip':
      return of({ '.tag': 'archive' }, address('archive'));
    case 'md': {
      const extracted_text = decodeText(read(content, context));
      return of({ '.tag': 'text', extracted_text }, address('page'));
    }
    case 'url':
    case 'webloc':
      return of({ '.tag': 'linkfile', url: readLink(read(content, context)) });
    case 'docm':
    case 'docx':
    case 'dotm':
    case 'dotx':
    case 'pdf':
    case 'potm':
    case 'potx':
    case 'ppsm':
    case 'ppsx':
    case 'pptm':
    case 'pptx':
    case 'rtf':
      return of(documentContent(content, context));
    case 'xlsm':
    case 'xlsx':
    case 'xltx':
      // A locked workbook has the same extension as an open one, so its bytes must be read to
      // tell. It is shown as a document instead of a table.
      return isLockedOfficeFile(read(content, context))
        ? of(documentContent(content, context))
        : of({ '.tag': 'excel' }, address('table'));
    case 'gdoc':
    case 'paper': {
      const exit_url = readTarget(read(content, context));
      return of({ '.tag': 'cloud_doc', ...(exit_url && { exit_url }) });
    }
    case '3ds':
    case 'dae':
    case 'fbx':
    case 'glb':
    case 'obj':
    case 'ply':
    case 'stl':
      return of({ '.tag': 'three_dimensional', model_url: address() });
  }
  const [kind] = mediaTypeOf(name).split('/');
  const size = kind === 'image' ? sizeOfPicture(read(content, context)) : undefined;
  switch (kind) {
    case 'image': {
      // One picture file can hold several pages, as TIFF does. Those are shown as documents.
      if (size?.pageCount && size.pageCount > 1) return of(documentContent(content, context));
      const bytes = read(content, context);
      const hasFilm = findFilm(bytes) !== undefined;
      const motion = hasFilm && { motion_photo_video_src: address('film') };
      // An animation is passed on without its size, so imageContent offers only the whole picture.
      // Its dimensions are still given below.
      const shown = {
        ...imageContent(
          address(),
          isAnimation(bytes) ? undefined : size,
          unknownToBrowsers.has(extension),
        ),
        ...motion,
      };
      // If no size is found, the record has no dimensions.
      const seen = extension === 'svg' ? sizeOfDrawing(bytes) : size;
      const dimensions = seen && { width: seen.width, height: seen.height };
      return { ...of(shown), ...(dimensions && { dimensions }) };
    }
    case 'audio':
    case 'video':
      return of(recordingContent(kind, content, context));
    case 'text':
      return of({ '.tag': 'text' }, address());
    default:
      // For other media types the bytes decide. An empty file has no zeros in it, so it counts as
      // text.
      return isText(read(content, context)) ? of({ '.tag': 'text' }, address()) : undefined;
  }
}

/** Pictures of phones and scanners, which only we can draw. */
const unknownToBrowsers: ReadonlySet<string> = new Set(['heic', 'heif', 'tif', 'tiff']);

/** Pixels. */
const pictureWidths = [320, 640, 1280, 2560, 3840];
/**
 * The width asked for when a picture must be drawn and its own width is unknown.
 */
const widestPicture = 8000;

/** Browsers take the one that is as wide as what they show. */
function imageContent(
  source: string,
  size: { width: number } | undefined,
  isDrawn: boolean,
): ImageContent {
  const whole = isDrawn ? `${source}?width=${size?.width ?? widestPicture}` : source;
  // Only widths below the picture's own are offered, so one of 320 pixels is sent whole.
  const smaller = pictureWidths.filter((width) => size && width < size.width);
  if (!size || smaller.length === 0) {
    return { '.tag': 'image', default_src: whole, full_size_src: whole };
  }
  // A picture 1500 pixels wide gets 320, 640 and 1280 here, and the whole one as 1500w. The
  // default is then 1280. There is always a default, as the smallest width in the list is below
  // 1280.
  const candidates = smaller.map((width) => `${source}?width=${width} ${width}w`);
  return {
    '.tag': 'image',
    default_src: `${source}?width=${smaller.findLast((width) => width <= 1280)}`,
    full_size_src: whole,
    src_set: [...candidates, `${whole} ${size.width}w`].join(', '),
  };
}

/**
 * A width or height of zero counts as unknown, so no dimensions come from it.
 */
function sizeOfPicture(bytes: Uint8Array): PictureSize | undefined {
  const size = readPictureSize(bytes);
  return size && size.width > 0 && size.height > 0 ? size : undefined;
}

/** Documents of another cloud are files with no more than an address in them. */
function readTarget(bytes: Uint8Array): string | undefined {
  // Takes the first address that begins with https. Without one, the cloud_doc has no exit_url.
  return /"url":\s*"(https:[^"]+)"/.exec(new TextDecoder().decode(bytes))?.[1];
}

/**
 * A revision that isn't found reads as no bytes instead of an error. With a subpath, the revision
 * is that of the archive.
 */
function read({ rev, subpath }: Content, { store }: RequestContext): Uint8Array<ArrayBuffer> {
  const files = new CloudFiles(store);
  const file = files.findState(rev);
  const bytes = file ? files.read(file) : new Uint8Array();
  return subpath === undefined ? bytes : readFromArchive(bytes, subpath);
}

/** The target of a Windows link ("URL=https://…") or of a Mac's (a text in a property list). */
function readLink(bytes: Uint8Array): string {
  // A URL line wins over a property list, of which the first text counts. Ampersands are escaped
  // in XML, so they are turned back to keep addresses with several parameters whole. With neither,
  // the link is empty.
  const text = new TextDecoder().decode(bytes);
  const ofMac = /<string>(.*?)<\/string>/s.exec(text)?.[1]?.replaceAll('&amp;', '&');
  return (/^URL=(.*)$/m.exec(text)?.[1] ?? ofMac ?? '').trim();
}

/** Programs and pictures have zeros in them; so have texts in UTF-16, which say so at their start. */
function isText(bytes: Uint8Array): boolean {
  // FF FE or FE FF at the start means UTF-16, where even a plain "A" has a zero byte. Otherwise
  // only the first 8192 bytes are searched, so a zero further on doesn't count.
  const [first, second] = bytes;
  const isWide = (first === 0xff && second === 0xfe) || (first === 0xfe && second === 0xff);
  return isWide || !bytes.subarray(0, 8192).includes(0);
}
