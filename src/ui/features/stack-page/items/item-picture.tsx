import { useState } from 'react';
import type { StackItem } from '#api/records/stack.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import {
  type PreviewLayout,
  RetryableImage,
  reportStackItemPreviewLoad,
} from '#ui/features/stack-sharing/entry.ts';
import { ItemIcon } from './item-icon.tsx';
import * as styles from './stack-item-grid-card.css.ts';

/** Width by height, of pictures that have been seen: cards keep their shape when they come back. */
const ratios = new Map<string, number>();

/** Until a picture is there, and for items without one. */
const usualRatio = 1.3;

export interface ItemPicture {
  /** Empty when there is no picture. */
  url: string;
  ratio: number;
  onLoad: (image: HTMLImageElement) => void;
  onFailure: () => void;
}

/** The preview of what an item's link leads to, as far as that is known. */
export function useItemPicture(
  item: StackItem,
  metadata: UrlMetadata | null | undefined,
  layout: PreviewLayout,
): ItemPicture {
  const url = metadata?.previewUrl || metadata?.thumbnailUrl || '';
  const [failedUrl, setFailedUrl] = useState<string>();
  const [, setRatio] = useState<number>();
  return {
    url: url === failedUrl ? '' : url,
    ratio: ratios.get(url) ?? usualRatio,
    onLoad({ naturalWidth, naturalHeight }) {
      reportStackItemPreviewLoad(item, metadata, 'success', layout);
      if (!naturalHeight) return;
      // A film strip would leave its neighbours nothing.
      const ratio = Math.min(Math.max(naturalWidth / naturalHeight, 0.9), 1.9);
      ratios.set(url, ratio);
      setRatio(ratio);
    },
    onFailure() {
      reportStackItemPreviewLoad(item, metadata, 'error', layout);
      setFailedUrl(url);
    },
  };
}

/** Drawn over what stands for the item without it. */
export function StackItemPreviewImage({ picture }: { picture: ItemPicture }) {
  const { url, onLoad, onFailure } = picture;
  if (!url) return null;
  return (
    <RetryableImage
      src={url}
      maxRetries={1}
      initialRetryDelayMs={250}
      metricsContext="stack_detail_item_preview_image"
      loading="lazy"
      decoding="async"
      draggable={false}
      className={styles.image}
      onLoad={({ currentTarget }) => onLoad(currentTarget)}
      onError={onFailure}
    />
  );
}

export interface ItemThumbnailProps {
  item: StackItem;
  metadata: UrlMetadata | null | undefined;
  layout: Exclude<PreviewLayout, 'grid'>;
}

/** An item's icon under its picture, for a small square. */
export function ItemThumbnail({ item, metadata, layout }: ItemThumbnailProps) {
  return (
    <>
      <ItemIcon item={item} size={18} />
      <StackItemPreviewImage picture={useItemPicture(item, metadata, layout)} />
    </>
  );
}
