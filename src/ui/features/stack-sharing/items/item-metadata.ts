import { useEffect, useMemo, useState } from 'react';
import type { StackItem } from '#api/records/stack.ts';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { UrlMetadata, UrlMetadataOptions } from '#services/url-metadata/contract.ts';
import { isTitleFromAddress } from '#stack-model/link-titles.ts';
import { isShortcutItem } from '#stack-model/stack.ts';
import { useStableStackItems } from '#ui/features/stacks/entry.ts';

const log = tagged('stack-item-metadata');

export type ItemMetadata = Readonly<Record<string, UrlMetadata>>;

/** An item with what is known of its link. */
export type ItemWithMetadata = StackItem &
  Partial<
    Pick<UrlMetadata, 'faviconUrl' | 'previewUrl' | 'summarizableStatus' | 'thumbnailUrl' | 'uuid'>
  >;

/** What is known of the links of some items, by URL. Undefined until anything is. */
export function useItemMetadata<Items extends readonly StackItem[]>(
  items: Items | undefined,
  options?: UrlMetadataOptions,
): ItemMetadata | undefined {
  const [metadata, setMetadata] = useState<ItemMetadata>();
  const stable = useStableStackItems(items);
  const isPublicPreview = options?.isPublicPreview ?? false;
  useEffect(() => {
    const urls = new Set(stable?.flatMap(({ url }) => url || []));
    if (urls.size === 0) return;
    const request = [...urls].map((url) => ({ url }));
    const following = followStream(() =>
      get('url-metadata').metadataForUrls(request, { isPublicPreview }),
    ).subscribe({
      next: setMetadata,
      error: (error: unknown) => log.warnLocal('Links show as they are stored', error),
    });
    return () => following.unsubscribe();
  }, [stable, isPublicPreview]);
  return metadata;
}

/** The items with what is known of their links laid over them; those without a link come first. */
export function useEnrichedStackItems({
  stackItems,
  urlMetadataOptions,
}: {
  stackItems: readonly StackItem[] | undefined;
  urlMetadataOptions?: UrlMetadataOptions;
}) {
  const metadataMap = useItemMetadata(stackItems, urlMetadataOptions);
  const enrichedItems = useMemo(() => {
    if (!stackItems || !metadataMap) return stackItems ?? [];
    const isLink = (item: StackItem) => isShortcutItem(item) && Boolean(item.url);
    return [
      ...stackItems.filter((item) => !isLink(item)),
      ...stackItems
        .filter(isLink)
        .map((item) => hydrateStackItem(item, metadataMap[item.url ?? '']).hydratedItem),
    ];
  }, [stackItems, metadataMap]);
  return { enrichedItems, metadataMap };
}

/** @returns the item to show, and the one to store when its title is worth more than the stored one. */
export function hydrateStackItem<Item extends StackItem>(
  item: Item,
  metadata: UrlMetadata | undefined,
): { hydratedItem: Item & ItemWithMetadata; updatedItem: Item | undefined } {
  if (!metadata) return { hydratedItem: item, updatedItem: undefined };
  const { faviconUrl, previewUrl, summarizableStatus, thumbnailUrl, uuid } = metadata;
  const betterTitle = findBetterTitle(item, metadata.title.trim());
  return {
    hydratedItem: {
      ...item,
      faviconUrl,
      thumbnailUrl,
      summarizableStatus,
      uuid,
      ...(previewUrl && { previewUrl }),
      ...(betterTitle && { metadata_title: betterTitle }),
    },
    // What the user has called it stays.
    updatedItem:
      betterTitle && !item.custom_name ? { ...item, metadata_title: betterTitle } : undefined,
  };
}

function findBetterTitle({ metadata_title, url = '' }: StackItem, found: string) {
  return isTitleFromAddress(metadata_title, url) && !isTitleFromAddress(found, url)
    ? found
    : undefined;
}
