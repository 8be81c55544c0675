import { useAtom } from 'jotai';
import { useState } from 'react';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { sharedLinkFileName } from '#stack-model/link-titles.ts';
import { previewedStackItemIdAtom, useCurrentStackItems } from '#ui/features/stacks/entry.ts';
import { isPreviewableLink } from '#ui/features/viewer/entry.ts';
import { webAddressOf } from '../items/item-kind.ts';
import { useStackPage } from '../page/stack-page-context.ts';

export interface PreviewedItem {
  url: string;
  /** The file's own: what people call the item tells nothing of its kind. */
  fileName: string;
  /** Closes the preview for the user: the keyboard goes back to the item. */
  close: () => void;
  /** Closes the preview to make room for something else. */
  leave: () => void;
}

/** The file that is shown beside the items, if one is. It stays when a colleague takes the item out of the stack. */
export function usePreviewedItem(): PreviewedItem | undefined {
  const { scroller, shareId } = useStackPage();
  const [id, setId] = useAtom(previewedStackItemIdAtom);
  const [last, setLast] = useState<{ item: DetailItem; shareId: string }>();
  const current = useCurrentStackItems()?.find(({ api_file_id }) => !!id && api_file_id === id);
  if (current && current !== last?.item) setLast({ item: current, shareId });
  const isLast = last?.shareId === shareId && !!id && last.item.api_file_id === id;
  const item = current ?? (isLast ? last.item : undefined);
  const url = item && webAddressOf(item);
  if (!isPreviewableLink(url)) return undefined;
  return {
    url,
    fileName: sharedLinkFileName(url),
    leave: () => setId(undefined),
    close() {
      setId(undefined);
      const find = (items: string) => scroller?.querySelector<HTMLElement>(items);
      const element = find(`[data-item-id="${CSS.escape(id ?? '')}"]`) ?? find('[data-item-id]');
      element?.focus({ preventScroll: true });
    },
  };
}
