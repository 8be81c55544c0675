import { lastValueFrom, takeUntil, takeWhile, timer } from 'rxjs';
import type { StackItem } from '#api/records/stack.ts';
import type { ChatSource } from '#chat-model/chat-source.ts';
import { get } from '#mesh/services.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { webAddressOf } from '../items/item-kind.ts';

/** Further ones the assistant finds by itself: it knows which stack the chat is about. */
export const mostSources = 100;
/** Milliseconds that the chat waits for what links tell of themselves. */
const patience = 3000;

export interface FoundSources {
  sources: ChatSource[];
  /** Whether it is known of each item that the assistant can't read it. */
  isUnreadable: boolean;
  /** Something is known of each item. The cloud may be away, or slow. */
  isWhole: boolean;
}

/** The items of a stack that the assistant can read. Never fails. */
export async function findChatSources(items: readonly StackItem[]): Promise<FoundSources> {
  const readable = items.filter(webAddressOf).slice(0, mostSources);
  if (readable.length === 0) return { sources: [], isUnreadable: true, isWhole: true };
  const urls = readable.map(({ url = '' }) => ({ url }));
  const known: Record<string, UrlMetadata> = await lastValueFrom(
    get('url-metadata')
      .metadataForUrls(urls)
      .pipe(
        takeWhile((soFar) => !urls.every(({ url }) => soFar[url]?.uuid), true),
        takeUntil(timer(patience)),
      ),
    { defaultValue: {} },
  ).catch(() => ({}));
  const sources = readable.flatMap((item): ChatSource[] => {
    const { uuid, summarizableStatus } = known[item.url ?? ''] ?? {};
    if (!uuid || summarizableStatus !== 'ok') return [];
    return [toChatSource(item, uuid)];
  });
  const isWhole = urls.every(({ url }) => Object.hasOwn(known, url));
  return { sources, isUnreadable: sources.length === 0 && isWhole, isWhole };
}

export function toChatSource(item: StackItem, uuid?: string): ChatSource {
  const name = itemDisplayTitle(item);
  return {
    type: 'stack_item',
    stackItem: { ...(uuid && { uuid }), name, ...(item.url && { url: item.url }) },
  };
}
