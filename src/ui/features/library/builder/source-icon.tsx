/*
 * Picks the icon of a source: local files get one by the extension of their file name, all others
 * are turned into a document and get its icon.
 */
import { type ChatSource, chatSourceToDocument } from '#chat-model/chat-source.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { DocumentIcon } from '#ui/features/answers/entry.ts';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';

export function SourceIcon({ source, size }: { source: ChatSource; size: number }) {
  return source.type === 'local_file_content' ? (
    <FileExtensionIcon extension={fileExtension(source.fileName)} size={size} />
  ) : (
    <DocumentIcon document={chatSourceToDocument(source)} size={size} />
  );
}
