/*
 * Translates rows into the shapes that chats and stacks keep. Both functions choose by row type
 * and answer undefined for the rest, so callers can use them to test whether a row qualifies.
 */
import type { ChatSource } from '#chat-model/chat-source.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';

/** The row as something that the assistant reads; undefined for what it can't. */
export function chatSourceOf(row: TypeaheadResult): ChatSource | undefined {
  switch (row.type) {
    case 'search-result': {
      // Score, clicks and last click are taken out by name; all other fields reach the chat.
      const { score: _, clicks: __, lastClickedMs: ___, ...searchResult } = row.result;
      return { type: 'tessel_search_result', searchResult };
    }
    case 'recommendation':
    case 'native-recommendation':
    case 'draft-with-source': {
      const { uuid, title, url, previewUrl, fileTypeInfo } = row.result;
      // A recommendation without an address can't become a source.
      if (!url) return undefined;
      const recommendation = {
        uuid,
        title,
        url,
        previewUrl: previewUrl ?? undefined,
        fileTypeInfo,
      };
      return { type: 'recommendation', recommendation };
    }
    case 'stack-item': {
      const { uuid, name, url } = row.result;
      return { type: 'stack_item', stackItem: { uuid, name, url } };
    }
    default:
      return undefined;
  }
}

/** What a stack keeps of the row; undefined for rows that are no links. */
export function linkOf(row: TypeaheadResult): { title: string; url: string } | undefined {
  switch (row.type) {
    case 'search-result':
    case 'recommendation':
    case 'native-recommendation':
    case 'stack-item': {
      const { url } = row.result;
      // Stack items have a `name` where the others have a `title`.
      const title = 'title' in row.result ? row.result.title : row.result.name;
      return url && /^https?:/i.test(url) ? { title, url } : undefined;
    }
    default:
      return undefined;
  }
}
