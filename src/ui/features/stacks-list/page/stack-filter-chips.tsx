/*
 * Offers the stack filters as a row of chips or, when collapsed, as a menu. Both hand the picked
 * choice to the same `choose`, which stores it and reports it, so the two forms act alike.
 */
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { stackFilterChangeEvent } from '#ui/features/stacks/entry.ts';
import { setSetting } from '#ui/page/settings/settings-store.ts';
import { type StackFilterChoice, stackFilters } from '../data/stack-filter.ts';
import { StackFilterMenu } from './stack-filter-menu.tsx';
import * as styles from './stacks-page.css.ts';

export interface StackFilterChipsProps {
  filter: number;
  /** Shows the filters as a menu, where there is no room for chips. */
  isCollapsed: boolean;
}

/** Which of the stacks the page shows. */
export function StackFilterChips({ filter, isCollapsed }: StackFilterChipsProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();

  function choose({ value, name }: StackFilterChoice) {
    // Nothing is kept in this component: the mark moves only when the parent passes the new
    // `filter`. The write isn't awaited before the event is reported.
    void setSetting('stackPageFilterPreference', value);
    const where = { featureLine: 'stacks', actionSurfaceComponent: 'stacks' };
    // The event carries the choice's `name`, while the setting holds its `value`.
    const event = stackFilterChangeEvent({ ...where, veskStackFilterName: name });
    reportQepEvent(event);
  }

  // No chip is marked if `filter` matches none of the choices.
  if (!isCollapsed) {
    return (
      <div className={styles.chips}>
        {stackFilters.map((choice) => (
          <Chip
            key={choice.value}
            size="small"
            variant="transparent"
            selectedStyle="stroke"
            isSelected={choice.value === filter}
            className={styles.filter}
            onClick={() => choose(choice)}
          >
            <Chip.Content>{t(choice.labelKey)}</Chip.Content>
          </Chip>
        ))}
      </div>
    );
  }
  // The menu gets the same list, so the filters and their order don't differ between the two
  // forms.
  return <StackFilterMenu choices={stackFilters} filter={filter} onChoose={choose} />;
}
