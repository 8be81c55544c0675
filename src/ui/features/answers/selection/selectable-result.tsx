/*
 * Wraps a result with a checkbox when a selection is provided by context, and otherwise gives back
 * the children as they are. The picked ones live in the selection's atom: a click only calls
 * toggle, and the new set comes back through the atom. Once one is picked, the boxes of all
 * results stay visible.
 */
import { useAtomValue } from 'jotai';
import { type ReactNode, useContext } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import type { ShownResult } from '#ui/features/results/entry.ts';
import { AnswerSelectionContext, nothingSelectedAtom } from './answer-selection.ts';
import * as styles from './selectable-result.css.ts';

/** Gives a result in an answer a box to pick it by, where something can be done with it. */
export function SelectableResult({
  result,
  children,
}: {
  result: ShownResult;
  children: ReactNode;
}) {
  const { t } = useTranslation();
  const selection = useContext(AnswerSelectionContext);
  // Hooks can't be skipped, so without a selection an atom that is always the same empty set is
  // read.
  const selected = useAtomValue(selection?.selectedUuidsAtom ?? nothingSelectedAtom);
  if (!selection) return children;
  const isSelected = selected.has(result.uuid);
  const label = t(isSelected ? 'chat_serp_deselect_source' : 'chat_serp_select_source');
  return (
    <div className={styles.selectable({ isSelected })}>
      {children}
      <Checkbox
        aria-label={`${label}: ${result.title}`}
        checked={isSelected}
        className={styles.box({ isShown: selected.size > 0 })}
        onChange={() => selection.toggle(result)}
      />
    </div>
  );
}
