/*
 * Turns the bytes of an uploaded file into text, choosing the way by the extension of its name and
 * not by its content. Plain formats and Word documents come back as one text, PDFs and pictures as
 * numbered pages. The parsers for Word and PDF are loaded only when such a file arrives. What they
 * can't open ends in one CloudError, an extension that isn't listed in another.
 */
import type { RouteResult } from '#api/route-table.ts';
import { CloudError } from '../cloud-error.ts';
import { extensionOf } from '../files/downloads.ts';

type FileText = Pick<
  RouteResult<'contextEngineAssistApiProcessFileUpload'>,
  'text_content' | 'document_content'
>;

/** The text of a file, by its pages where it has some. */
export async function readUploadedFile(name: string, file: Buffer): Promise<FileText> {
  switch (extensionOf(name)) {
    case 'txt':
    case 'md':
    case 'csv':
    case 'rtf':
      return { text_content: file.toString('utf8') };
    case 'pdf':
      return readPdf(file);
    case 'docx': {
      const { default: mammoth } = await import('mammoth');
      const { value } = await mammoth.extractRawText({ buffer: file }).catch(unreadable);
      return { text_content: value };
    }
    case 'bmp':
    case 'gif':
    case 'jpg':
    case 'png':
    case 'tiff':
    case 'webp': {
      // The assistant looks at pictures as they are.
      const image = { '.tag': 'image' as const, bytes: file.toString('base64') };
      return { document_content: { pages: [{ page_num: 1, items: [{ content: image }] }] } };
    }
    default:
      throw new CloudError('unsupported_file_type');
  }
}

async function readPdf(file: Buffer): Promise<FileText> {
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs');
  // The bytes are copied into a plain array, as pdf.js turns down a Buffer and may take over the
  // memory it gets.
  const task = getDocument({ data: new Uint8Array(file), useSystemFonts: true, verbosity: 0 });
  const document = await task.promise.catch(unreadable);
  try {
    const pages = [];
    for (let number = 1; number <= document.numPages; number++) {
      const { items } = await (await document.getPage(number)).getTextContent();
      // Marks of structure come among the items without "str" and add nothing.
      const text = items
        .map((item) => ('str' in item ? `${item.str}${item.hasEOL ? '\n' : ''}` : ''))
        .join('');
      pages.push({
        page_num: number,
        items: [{ content: { '.tag': 'text' as const, text } }],
      });
    }
    return { document_content: { pages } };
  } finally {
    await task.destroy();
  }
}

/**
 * As it never returns, the awaited values above keep their types.
 */
function unreadable(): never {
  throw new CloudError('unreadable_file');
}
