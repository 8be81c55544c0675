/*
 * Draws the panel that previews the selected row within the list's own surface, using the preview
 * that the row's kind makes.
 */
import { useAtomValue } from 'jotai';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { PreviewPanel } from '#ui/design/preview-panel/preview-panel.tsx';
import { kindOf } from '../kinds/row-kinds.ts';
import { chatPreviewsAtom } from '../search/recent-chats.ts';
import type { Omnibox } from '../use-omnibox.ts';
import * as styles from './side-preview.css.ts';

/** Beside the list: whether the chosen row is the right one. Not there for lists that say it all. */
export function SidePreview({ omnibox: { selected, results, typeahead } }: { omnibox: Omnibox }) {
  const chats = useAtomValue(chatPreviewsAtom);
  // `every` is true for an empty list, so the length is checked first and the panel stays while
  // there are no rows. One row of another type is enough to keep it.
  if (results.length > 0 && results.every(({ type }) => plainTypes.has(type))) return null;
  const row = selected?.scoredResult;
  const preview =
    row && kindOf(row).preview?.(row, { text: typeahead.text, chats, isTooltip: false });
  // Drawn even without a preview, so the list doesn't change its width as the selection moves.
  return (
    <aside className={styles.panel}>
      {preview && (
        <PreviewPanel
          {...preview}
          title={preview.title && <strong className={styles.title}>{preview.title}</strong>}
        />
      )}
    </aside>
  );
}

const plainTypes: ReadonlySet<TypeaheadResult['type']> = new Set<TypeaheadResult['type']>([
  'url-shortcut',
  'search-filter',
]);
