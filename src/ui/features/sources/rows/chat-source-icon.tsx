import {
  type ChatSource,
  chatSourceToDocument,
  getChatSourceUrl,
} from '#chat-model/chat-source.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DocumentIcon } from '#ui/features/answers/entry.ts';
import { SearchResultIcon } from '#ui/features/results/entry.ts';
import { LinkFavicon } from '#ui/features/stacks/entry.ts';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import { toShownResult } from './shown-source.ts';

interface ChatSourceIconProps {
  source: ChatSource;
  /** Pixels. */
  size: 16 | 24;
}

/** What kind of thing a source is, or the app that it comes from. */
export function ChatSourceIcon({ source, size }: ChatSourceIconProps) {
  switch (source.type) {
    case 'local_file_content':
      return <FileExtensionIcon extension={fileExtension(source.fileName)} size={size} />;
    case 'kqz_file':
      return <FileExtensionIcon extension={fileExtension(source.name ?? '')} size={size} />;
    case 'kqz_folder':
      return <FileExtensionIcon extension="folder" size={size} />;
    case 'stack':
      return <UIIcon src={Stack} width={size} height={size} />;
    case 'vesk_search_result':
    case 'tessel_search_result':
      return <FoundIcon source={source} size={size} />;
    default:
      return <LinkFavicon url={getChatSourceUrl(source)} size={size} />;
  }
}

/** Where there is room, messages show who wrote them. */
function FoundIcon({ source, size }: ChatSourceIconProps) {
  const result = toShownResult(source);
  if (size === 16 || !result) {
    return <DocumentIcon document={chatSourceToDocument(source)} size={size} />;
  }
  return (
    <SearchResultIcon
      result={result}
      size="small"
      hasBackground={false}
      overrideAlwaysBadge
      shouldFetchThumbnail={false}
      hidePopover
    />
  );
}
