/*
 * Checks one picked file against the rules, has it read in the cloud or on this machine, and wraps
 * the text as a source with a new id. Failures of both ways meet in one `catch`, which turns them
 * into a code for the caller and logs only the unexpected ones.
 */
import { checkAttachmentBatch, type UploadErrorCode } from '#chat-model/attachment-rules.ts';
import type { LocalFileSource } from '#chat-model/chat-source.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { AttachmentError } from './attachment-error.ts';
import { extractInCloud } from './extract-in-cloud.ts';
import { checkFileText, type FileText, type ReadingProgress } from './file-text.ts';
import { extractPdfText, PdfLibInitializationError } from './here/extract-pdf-text.ts';
import { parseFile } from './here/parse-file.ts';
import { ReaderStartError } from './here/reader-thread.ts';
import type { AttachmentOutcome, ReadingOptions } from './process-attachment-file.ts';

const log = tagged('attachments');

/** `processAttachmentFile`, once the code for it is there. */
export async function readAttachmentFile(
  file: File,
  options: ReadingOptions = {},
): Promise<AttachmentOutcome<LocalFileSource>> {
  const { signal, existing, isServerExtractionOn = false, areVideosOn = false } = options;
  // The batch holds a single file, and only its first error is reported.
  const [refused] = checkAttachmentBatch([file], {
    isServerExtractionOn,
    areVideosOn,
    ...(existing && { existing }),
  }).errors;
  if (refused) return { error: refused.error };
  try {
    // The `await` has to stay inside the `try`, or a rejection would pass by the `catch` below.
    // Only the error "type" leads from the cloud to a reading here; others are thrown on.
    const text = await (isServerExtractionOn
      ? extractInCloud(file, options).catch((error: unknown) => {
          // A cloud may know fewer kinds than it is asked to read.
          if (errorCodeOf(error) === 'type' && isReadableHere(file)) return readHere(file, options);
          throw error;
        })
      : readHere(file, options));
    // A text that arrives after the caller has given up is dropped.
    if (signal?.aborted) return undefined;
    const { name: fileName, size: fileSize, type: mimeType } = file;
    const uuid = crypto.randomUUID();
    return {
      source: {
        type: 'local_file_content',
        uuid,
        fileName,
        fileSize,
        mimeType,
        ...checkFileText(text),
      },
    };
  } catch (error) {
    // Comes before the logging, because an abort makes the reading fail too and that is nothing to
    // report.
    if (signal?.aborted) return undefined;
    const code = errorCodeOf(error);
    if (code === 'generic' || code === 'chunk_load') {
      // A file's name is the user's own business.
      const errorType = errorTypeOf(error, isServerExtractionOn, file);
      log.warnRemoteNoPii('Failed to read an attachment', { errorType });
      log.warnLocal('Failed to read an attachment', error);
    }
    return { error: code };
  }
}

function errorCodeOf(error: unknown): UploadErrorCode {
  if (error instanceof AttachmentError) return error.code;
  return error instanceof PdfLibInitializationError || error instanceof ReaderStartError
    ? 'chunk_load'
    : 'generic';
}

function readHere(file: File, progress: ReadingProgress): Promise<FileText> {
  return isPdf(file) ? extractPdfText(file, progress) : parseFile(file, progress);
}

function isReadableHere(file: File): boolean {
  // Without the switches, the rules accept only what needs neither of them.
  return checkAttachmentBatch([file]).errors.length === 0;
}

function isPdf({ name, type }: File): boolean {
  // The type counts only for names without a dot: "report" may be a PDF by its type, "report.txt"
  // never.
  return (
    fileExtension(name).toLowerCase() === 'pdf' ||
    (!name.includes('.') && type === 'application/pdf')
  );
}

function errorTypeOf(error: unknown, isServerExtractionOn: boolean, file: File): string {
  if (error instanceof PdfLibInitializationError) return error.name;
  if (isServerExtractionOn) return 'ExtractionError';
  return isPdf(file) ? 'PdfProcessingError' : 'ParserError';
}
