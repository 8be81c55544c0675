import { useAtom } from 'jotai';
import { sharedLinkFileName } from '#stack-model/link-titles.ts';
import { previewedStackItemIdAtom, useCurrentStackItems } from '#ui/features/stacks/entry.ts';
import { isPreviewableLink } from '#ui/features/viewer/entry.ts';
import { webAddressOf } from '../items/item-kind.ts';
import { useStackPage } from '../page/stack-page-context.ts';

export interface PreviewedItem {
  url: string;
  /** The file's own: what people call the item tells nothing of its kind. */
  fileName: string;
  /** For the user: the keyboard goes back to the item. */
  close: () => void;
  /** Makes room for something else. */
  leave: () => void;
}

/** The file that is shown beside the items, if one is. */
export function usePreviewedItem(): PreviewedItem | undefined {
  const { scroller } = useStackPage();
  const [id, setId] = useAtom(previewedStackItemIdAtom);
  const item = useCurrentStackItems()?.find(({ api_file_id }) => !!id && api_file_id === id);
  const url = item && webAddressOf(item);
  if (!isPreviewableLink(url)) return undefined;
  return {
    url,
    fileName: sharedLinkFileName(url),
    leave: () => setId(undefined),
    close() {
      setId(undefined);
      const element = `[data-item-id="${CSS.escape(id ?? '')}"]`;
      scroller?.querySelector<HTMLElement>(element)?.focus({ preventScroll: true });
    },
  };
}
