import { isOutOfReach } from '#api/api-response-error.ts';
import {
  type ChatSource,
  chatSourceToDocument,
  getChatSourceTitle,
  getChatSourceUuid,
} from '#chat-model/chat-source.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { CannotBeSentError } from '#ui/thread/prompt/send-or-keep.ts';
import { needsCheck, unreadableFiles } from './file-checks.ts';
import { fetchLinkContent } from './load-source-content.ts';

/** Milliseconds that a message waits for the text of a page. */
const patience = 5000;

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
      if (source.type === 'stack') return linksOfStack(source);
      return isUnreadLink(source) ? readLink(source) : chatSourceToDocument(source);
    }),
  );
  return documents.flat();
}

/** The search names web pages without their text. */
function isUnreadLink(source: ChatSource): boolean {
  if (source.type !== 'tessel_search_result') return false;
  const { logicalType, url, body } = source.searchResult;
  return logicalType === 'link' && Boolean(url) && !body;
}

/** A page that can't be read in time goes along by its address. */
async function readLink(source: ChatSource): Promise<SourceDocument> {
  const document = chatSourceToDocument(source);
  const uuid = getChatSourceUuid(source);
  if (!uuid) return document;
  const fetched = await withTimeLimit(fetchLinkContent(uuid), patience).catch(() => undefined);
  return fetched && 'content' in fetched ? { ...document, body: fetched.content } : document;
}

async function linksOfStack(source: ChatSource & { type: 'stack' }): Promise<SourceDocument[]> {
  const { items } = await getp('stacks')
    .listStackItems(source.stackId)
    .catch((error: unknown) => {
      if (!isOutOfReach(error)) throw error;
      throw new CannotBeSentError(
        t('chat_source_stack_lost', { stack: getChatSourceTitle(source) }),
      );
    });
  return items.flatMap(({ url, name, custom_name, metadata_title }) =>
    url ? [{ url, title: custom_name || metadata_title || name || url }] : [],
  );
}
