import type {
  AttachmentSwitches,
  BatchOptions,
  UploadErrorCode,
} from '#chat-model/attachment-rules.ts';
import type { ChatSource, LocalFileSource } from '#chat-model/chat-source.ts';
import type { ReadingProgress } from './file-text.ts';

export interface ReadingOptions
  extends ReadingProgress,
    AttachmentSwitches,
    Pick<BatchOptions, 'existing'> {}

/** Undefined when the caller has given it up. */
export type AttachmentOutcome<Source = ChatSource> =
  { source: Source; error?: undefined } | { error: UploadErrorCode } | undefined;

/** Reads a file that the user has picked. Never fails. */
export async function processAttachmentFile(
  file: File,
  options: ReadingOptions = {},
): Promise<AttachmentOutcome<LocalFileSource>> {
  try {
    const { readAttachmentFile } = await import('./read-attachment-file.ts');
    return await readAttachmentFile(file, options);
  } catch {
    return { error: 'chunk_load' };
  }
}
