import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Filter } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { stackFilterChangeEvent } from '#ui/features/stacks/entry.ts';
import { setSetting } from '#ui/page/settings/settings-store.ts';
import { type StackFilterChoice, StackPageFilter, stackFilters } from '../data/stack-filter.ts';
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
    void setSetting('stackPageFilterPreference', value);
    const where = { featureLine: 'stacks', actionSurfaceComponent: 'stacks' };
    const event = stackFilterChangeEvent({ ...where, veskStackFilterName: name });
    reportQepEvent(event);
  }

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
  // Who doesn't see all of their stacks should know why.
  const chosen = stackFilters.find(
    ({ value }) => value === filter && value !== StackPageFilter.all,
  );
  const filterName = chosen && t(chosen.labelKey);
  return (
    <Menu.Wrapper<StackFilterChoice> onSelection={choose}>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Tooltip title={t('filter_option_label')}>
            <Button
              variant="transparent"
              hasUnderline={false}
              withDropdownIcon
              {...getTriggerProps()}
              aria-label={[t('filter_option_label'), filterName].filter(Boolean).join(': ')}
            >
              <UIIcon src={Filter} size="small" />
              {filterName}
            </Button>
          </Tooltip>
          <Menu.Content {...getContentProps()} minWidth={236}>
            <Menu.Segment withLabel={t('filter_option_label')}>
              {stackFilters.map((choice) => (
                <Menu.SelectItem
                  key={choice.value}
                  value={choice}
                  selected={choice.value === filter}
                  withLeftAccessory={<UIIcon src={choice.icon} size="small" />}
                >
                  {t(choice.labelKey)}
                </Menu.SelectItem>
              ))}
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
