/*
 * Picks the icon for a source by its type. Files and folders get a file type icon, stacks a fixed
 * glyph, and the rest depends on what the search knows: with connector info the icon is that of
 * the found document or app, otherwise the favicon of the link.
 */
import {
  type ChatSource,
  chatSourceToDocument,
  getChatSourceUrl,
} from '#chat-model/chat-source.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DocumentIcon } from '#ui/features/answers/entry.ts';
import { SearchResultIcon, type ShownResult } from '#ui/features/results/entry.ts';
import { LinkFavicon } from '#ui/features/stacks/entry.ts';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import { toShownResult } from './shown-source.ts';

interface ChatSourceIconProps {
  source: ChatSource;
  /** Width and height in pixels. */
  size: 16 | 24;
}

/** What kind of thing a source is, or the app that it comes from. */
export function ChatSourceIcon({ source, size }: ChatSourceIconProps) {
  switch (source.type) {
    case 'local_file_content':
      return <FileExtensionIcon extension={fileExtension(source.fileName)} size={size} />;
    case 'kqz_file':
      // The name may be missing; the extension is then worked out from an empty string.
      return <FileExtensionIcon extension={fileExtension(source.name ?? '')} size={size} />;
    case 'kqz_folder':
      return <FileExtensionIcon extension="folder" size={size} />;
    case 'stack':
      return <UIIcon src={Stack} width={size} height={size} />;
    default: {
      // Browser tabs, for instance, have no search record, so result is undefined and they fall
      // through to the favicon.
      const result = toShownResult(source);
      return result?.connectorInfo ? (
        <FoundIcon source={source} result={result} size={size} />
      ) : (
        <LinkFavicon url={getChatSourceUrl(source)} size={size} />
      );
    }
  }
}

/** Where there is room, messages show who wrote them. */
function FoundIcon({ source, result, size }: ChatSourceIconProps & { result: ShownResult }) {
  // The small size, used in chips, has room for a plain document icon. The larger one, used in
  // rows, goes to SearchResultIcon with its popover and thumbnail loading turned off.
  if (size === 16) {
    const { title, url, connectorInfo } = result;
    const document = chatSourceToDocument(
      // A recommendation brings its app along, though messages take none.
      source.type === 'recommendation'
        ? { type: 'tessel_search_result', searchResult: { title, url, connectorInfo } }
        : source,
    );
    return <DocumentIcon document={document} size={size} />;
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
