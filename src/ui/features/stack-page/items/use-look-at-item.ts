import { useAtom } from 'jotai';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { holdDoubleClick } from '#ui/design/element/hold-double-click.ts';
import {
  previewedStackItemIdAtom,
  stackItemOpenEvent,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { isPreviewableLink, tryPreviewAgain } from '#ui/features/viewer/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { restrictionOf, webAddressOf } from './item-kind.ts';
import { useOpenLink } from './use-open-link.ts';

export interface LookAtItem {
  open: (item: DetailItem) => void;
  /** Files are looked at first; the same item once more opens them. */
  look: (item: DetailItem) => void;
  /** For items that go. */
  endPreviewOf: (itemIds: readonly string[]) => void;
}

/** What the items of the page's stack lead to: their links, or files that are shown beside them. */
export function useLookAtItem(): LookAtItem {
  const { stack } = useStackPage();
  const report = useStackEventReporter(stack);
  const openLink = useOpenLink();
  const [previewedId, setPreviewedId] = useAtom(previewedStackItemIdAtom);

  function open(item: DetailItem) {
    const url = webAddressOf(item);
    if (!url || restrictionOf(item)) return;
    report(stackItemOpenEvent({ featureLine: 'stacks' }));
    openLink(url);
  }

  return {
    open,
    look(item) {
      const id = item.api_file_id;
      if (id === previewedId && tryPreviewAgain(webAddressOf(item))) return;
      if (!isPreviewableLink(webAddressOf(item)) || restrictionOf(item) || id === previewedId) {
        open(item);
        // A double click opens it once, as one click does.
        holdDoubleClick();
        return;
      }
      report(stackItemOpenEvent({ featureLine: 'stacks' }));
      setPreviewedId(id);
      holdDoubleClick(() => {
        setPreviewedId(undefined);
        open(item);
      });
    },
    endPreviewOf(itemIds) {
      if (previewedId && itemIds.includes(previewedId)) setPreviewedId(undefined);
    },
  };
}
