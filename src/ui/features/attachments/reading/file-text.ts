import { attachmentLimits } from '#chat-model/attachment-rules.ts';
import type { LocalFileSource } from '#chat-model/chat-source.ts';
import type { SourcePage } from '#chat-model/source-document.ts';
import { AttachmentError } from './attachment-error.ts';

/** What the assistant gets of a file. */
export type FileText = Pick<LocalFileSource, 'content' | 'documentContent'>;

/** What a reader of files hears from its caller, and tells it. */
export interface ReadingProgress {
  signal?: AbortSignal | undefined;
  /** Gets the progress in percent. */
  onProgress?: ((percent: number) => void) | undefined;
}

/** Of a document with pages, whose words are wanted as one text too. */
export function textOfPages(pages: SourcePage[]): FileText {
  const texts = pages.flatMap(({ items = [] }) =>
    items.flatMap(({ content }) => (content?.['.tag'] === 'text' && content.value) || []),
  );
  return { content: texts.join('\n'), documentContent: { pages } };
}

/** Refuses what would be too much for one question. */
export function checkFileText(text: FileText): FileText {
  if ((text.documentContent?.pages?.length ?? 0) > attachmentLimits.pages) {
    throw new AttachmentError('too_many_pages');
  }
  if (text.content.length > attachmentLimits.characters) {
    throw new AttachmentError('text_size_limit');
  }
  return text;
}
