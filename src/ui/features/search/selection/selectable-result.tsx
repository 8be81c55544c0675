import type { ReactNode } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import type { PageResult } from '../driver/page-result.ts';
import { useResultSelection, useSelectedUuids } from './selected-search-results.ts';
import * as styles from './selection.css.ts';

export interface SelectableResultProps {
  result: PageResult;
  activeFilters: readonly SearchFilter[];
  /** Rows have their box in the margin, tiles in their corner; what stands indented, below the others'. */
  place: 'margin' | 'outerMargin' | 'corner';
  children: ReactNode;
}

/** Gives a result a box to select it by. It shows where the user is, and everywhere once one is ticked. */
export function SelectableResult({
  result,
  activeFilters,
  place,
  children,
}: SelectableResultProps) {
  const { t } = useTranslation();
  const selected = useSelectedUuids();
  const { toggle } = useResultSelection();
  const isSelected = selected.has(result.uuid);
  return (
    <div className={styles.selectable({ isSelected })}>
      {children}
      <Checkbox
        aria-label={`${t('select_item')}: ${result.title}`}
        checked={isSelected}
        className={styles.box({ place, isShown: selected.size > 0 })}
        onChange={() => toggle(result, activeFilters)}
      />
    </div>
  );
}
