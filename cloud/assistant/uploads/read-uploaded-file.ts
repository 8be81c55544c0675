/*
 * Turns an uploaded file into what the assistant can read, choosing the reader by the extension of
 * the name. Plain text, rich text, Word files, old presentations and films give one text_content,
 * while PDFs, newer presentations and pictures give document_content with numbered pages. Readers
 * for single formats live in other modules; here their results are brought into one shape, and
 * several of their failures become a CloudError.
 */
import type { RouteResult } from '#api/route-table.ts';
import { decodeText } from '#runtime/text/decode-text.ts';
import { readPageText } from '#runtime/text/pdf/words.ts';
import { CloudError } from '../../cloud-error.ts';
import { withoutStruck } from '../../files/documents/looks-in-text.ts';
import { readWordText } from '../../files/documents/read-word-file.ts';
import { extensionOf } from '../../files/media-types.ts';
import { TooLargeError } from '../../files/unpack.ts';
import { type Film, readFilm } from './read-film.ts';
import { readOldPresentation, readPresentation } from './read-presentation.ts';
import { readRichText } from './read-rich-text.ts';

type FileText = Pick<
  RouteResult<'contextEngineAssistApiProcessFileUpload'>,
  'text_content' | 'document_content'
>;

/** The text of a file, by its pages where it has some. */
export async function readUploadedFile(name: string, file: Buffer): Promise<FileText> {
  // The name alone decides, not the content.
  switch (extensionOf(name)) {
    case 'txt':
    case 'md':
    case 'markdown':
    case 'csv':
      return { text_content: decodeText(file) };
    case 'rtf':
      return { text_content: withoutStruck(readRichText(file)) };
    case 'pdf':
      return readPdf(file);
    case 'docx':
      return { text_content: await readWordText(file).catch(unreadableUnlessTooLarge) };
    case 'pptx':
      // Struck text is taken out page by page. Without the filter, a slide with no notes would end
      // in a stray line break.
      return toPages(
        readPresentation(file).map(({ text, notes }) =>
          withoutStruck([text, notes].filter(Boolean).join('\n')),
        ),
      );
    case 'ppt':
      return { text_content: readOldPresentation(file) };
    case 'bmp':
    case 'gif':
    case 'jpg':
    case 'jpeg':
    case 'png':
    case 'tif':
    case 'tiff':
    case 'webp': {
      // The assistant looks at pictures as they are.
      const image = { '.tag': 'image' as const, bytes: file.toString('base64') };
      return { document_content: { pages: [{ page_num: 1, items: [{ content: image }] }] } };
    }
    case 'mp4':
    case 'mov':
    case 'avi':
    case 'mkv':
      // unreadable() throws, so describeFilm is reached only with a film.
      return { text_content: describeFilm(readFilm(file) ?? unreadable()) };
    default:
      throw new CloudError('unsupported_file_type');
  }
}

/** Nobody listens here. Of a silent film there is nothing to tell, and clients say so. */
function describeFilm({ seconds, hasSound }: Film): string {
  if (!hasSound) return '';
  // Rounding comes before the split, so that 119.6 seconds give 2:00 and not 1:60.
  const rounded = Math.round(seconds);
  const time = `${Math.floor(rounded / 60)}:${String(rounded % 60).padStart(2, '0')}`;
  // A length of zero is not told, only that there is sound.
  const length = seconds > 0 ? `This film lasts ${time} minutes and has sound.` : 'It has sound.';
  return `${length} There is no transcript of what is said in it.`;
}

async function readPdf(file: Buffer): Promise<FileText> {
  // Loaded on demand, so other formats don't wait for pdf.js.
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs');
  // pdf.js wants a plain Uint8Array rather than a Buffer, and this makes a copy, so the caller's
  // bytes stay untouched.
  const task = getDocument({ data: new Uint8Array(file), useSystemFonts: true, verbosity: 0 });
  const document = await task.promise.catch(unreadable);
  try {
    const texts: string[] = [];
    // pdf.js counts pages from 1, so the last number is numPages itself.
    for (let number = 1; number <= document.numPages; number++) {
      texts.push(await readPageText(document, await document.getPage(number)));
    }
    return toPages(texts);
  } finally {
    // Frees what pdf.js holds, also when a page fails.
    await task.destroy();
  }
}

function toPages(texts: readonly string[]): FileText {
  const pages = texts.map((text, index) => ({
    page_num: index + 1,
    items: [{ content: { '.tag': 'text' as const, text } }],
  }));
  return { document_content: { pages } };
}

function unreadableUnlessTooLarge(error: unknown): never {
  // The size error goes on unchanged, so that a caller can tell a file that is too large from a
  // damaged one.
  throw error instanceof TooLargeError ? error : new CloudError('unreadable_file');
}

function unreadable(): never {
  // As it never returns, it fits both behind ?? and as a catch handler without widening the type
  // of the result.
  throw new CloudError('unreadable_file');
}
