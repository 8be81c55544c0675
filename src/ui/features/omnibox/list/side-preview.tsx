import { useAtomValue } from 'jotai';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { isQueryRow } from '#typeahead/ranking/row-identity.ts';
import { shortestCloudQuery } from '#typeahead/typeahead-config.ts';
import { PreviewPanel } from '#ui/design/preview-panel/preview-panel.tsx';
import { kindOf } from '../kinds/row-kinds.ts';
import { chatPreviewsAtom } from '../search/recent-chats.ts';
import type { Omnibox } from '../use-omnibox.ts';
import { NoResults } from './no-results.tsx';
import * as styles from './side-preview.css.ts';

/** Beside the list: whether the chosen row is the right one. Not there for lists that say it all. */
export function SidePreview({ omnibox: { selected, results, typeahead } }: { omnibox: Omnibox }) {
  const chats = useAtomValue(chatPreviewsAtom);
  if (results.length > 0 && results.every(({ type }) => plainTypes.has(type))) return null;
  if (selected?.type === 'suggested-query' && hasFoundNothing(typeahead)) {
    return (
      <aside className={styles.panel}>
        <NoResults query={typeahead.text} />
      </aside>
    );
  }
  const row = selected?.scoredResult;
  const preview =
    row && kindOf(row).preview?.(row, { text: typeahead.text, chats, isTooltip: false });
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

/** Everybody was asked, and there is only what was typed. */
function hasFoundNothing({ text, rows, isAnswered, isCloudMissing }: Omnibox['typeahead']) {
  const wasCloudAsked = text.trim().length >= shortestCloudQuery;
  return isAnswered && wasCloudAsked && !isCloudMissing && rows.every(isQueryRow);
}

const plainTypes: ReadonlySet<TypeaheadResult['type']> = new Set<TypeaheadResult['type']>([
  'url-shortcut',
  'search-filter',
]);
