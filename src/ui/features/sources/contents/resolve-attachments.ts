import {
  type ChatSource,
  chatSourceToDocument,
  getChatSourceUuid,
} from '#chat-model/chat-source.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { getp } from '#mesh/services.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { needsCheck, unreadableFiles } from './file-checks.ts';

/**
 * What a message attaches for its sources, in their order. A stack stands for its links, and what only
 * narrows the search is no document.
 */
export async function resolveSourceAttachments(
  sources: readonly ChatSource[],
): Promise<SourceDocument[]> {
  const unreadable = sources.some(needsCheck)
    ? await queryClient.fetchQuery(unreadableFiles(sources))
    : new Set<string>();
  const documents = await Promise.all(
    sources.map((source) => {
      if (source.inclusionType === 'search_scope') return [];
      if (unreadable.has(getChatSourceUuid(source) ?? '')) return [];
      return source.type === 'stack' ? linksOfStack(source.stackId) : chatSourceToDocument(source);
    }),
  );
  return documents.flat();
}

async function linksOfStack(stackId: string): Promise<SourceDocument[]> {
  const { items } = await getp('stacks').listStackItems(stackId);
  return items.flatMap(({ url, name, custom_name, metadata_title }) =>
    url ? [{ url, title: custom_name || metadata_title || name || url }] : [],
  );
}
