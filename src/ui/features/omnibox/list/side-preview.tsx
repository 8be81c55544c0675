import { PreviewPanel } from '#ui/design/preview-panel/preview-panel.tsx';
import { previewOfRow } from '#ui/features/results/entry.ts';
import type { Omnibox } from '../use-omnibox.ts';
import * as styles from './side-preview.css.ts';

/** Beside the list: whether the chosen row is the right one. */
export function SidePreview({ omnibox: { selected, typeahead } }: { omnibox: Omnibox }) {
  const preview = selected && previewOfRow(selected.scoredResult, typeahead.text, false);
  return <aside className={styles.panel}>{preview && <PreviewPanel {...preview} />}</aside>;
}
