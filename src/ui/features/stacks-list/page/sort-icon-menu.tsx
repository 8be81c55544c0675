/*
 * Lets the user pick the order of the stacks and keeps it as a setting. The stored preference
 * comes back through `useSettings` and decides the chip's label, the marked item and the direction
 * that each item would set next. Picking an item or clearing the order goes through `choose`,
 * which stores the preference and reports it under the name from `sortNameOf`.
 */
import { ArrowDownAZ } from 'lucide-react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { Settings } from '#services/settings/contract.ts';
import { SortDirection, StackSortOption } from '#stack-model/stack-order.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { ArrowDown, ArrowUp, Clock, Eye } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { stackSortChangeEvent, stackSortMenuOpenEvent } from '#ui/features/stacks/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import * as styles from './stacks-page.css.ts';

const { ascending, descending } = SortDirection;
const SortByName = createGlyph(ArrowDownAZ);

type SortPreference = Settings['stackPageSortPreference'];

interface SortChoice {
  /**
   * Identifies the choice: it is stored in the setting, compared with the current one and used as
   * the item's key.
   */
  option: number;
  /** The direction that the list gets when this choice is first made. */
  first: number;
  icon: Glyph;
  labelKey: PlainMessageKey;
  /** What events call the choice. */
  name: string;
}

/**
 * The order here is the order in the menu. Times start with the latest and names with A.
 */
const choices: readonly SortChoice[] = [
  {
    option: StackSortOption.lastViewed,
    first: descending,
    icon: Eye,
    labelKey: 'sort_option_viewed',
    name: 'last_viewed',
  },
  {
    option: StackSortOption.lastModified,
    first: descending,
    icon: Clock,
    labelKey: 'sort_option_recent',
    name: 'last_modified',
  },
  {
    option: StackSortOption.name,
    first: ascending,
    icon: SortByName,
    labelKey: 'sort_option_alpha',
    name: 'alphabetical',
  },
];

/** Without a direction: as the cloud sees fit. */
const defaultPreference: SortPreference = { option: StackSortOption.lastViewed };

/** The order of the stacks. Choosing the same again turns it round. */
export function SortIconMenu() {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { settings, set } = useSettings('stackPageSortPreference');
  // Also covers the time before the settings are there, when the menu looks as if nothing were
  // chosen.
  const current = settings?.stackPageSortPreference ?? defaultPreference;
  const hasDirection = current.direction !== undefined;
  // A preference without a direction marks no item, even though the default one names
  // `lastViewed`. The chip then shows the general label.
  const chosen = choices.find(({ option }) => hasDirection && option === current.option);
  const where = { featureLine: 'stacks', actionSurfaceComponent: 'stacks' };

  function choose(preference: SortPreference) {
    // The write isn't awaited; the event is reported whether or not the setting has been stored by
    // then.
    void set('stackPageSortPreference', preference);
    const event = stackSortChangeEvent({ ...where, sortOptionType: sortNameOf(preference) });
    reportQepEvent(event);
  }

  return (
    <Menu.Wrapper<SortPreference>
      onSelection={choose}
      onToggle={({ isOpen }) => {
        // Closing the menu reports nothing.
        if (isOpen) reportQepEvent(stackSortMenuOpenEvent(where));
      }}
    >
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Chip
            size="small"
            variant="transparent"
            withDropdownIcon
            className={styles.filter}
            {...getTriggerProps()}
            aria-label={
              chosen
                ? t('sort_option_label_active', { option: t(chosen.labelKey) })
                : t('sort_option_label')
            }
          >
            <Chip.Content>{chosen ? t(chosen.labelKey) : t('sort_option_label')}</Chip.Content>
          </Chip>
          <Menu.Content {...getContentProps()} positioningStrategy="fixed" minWidth={236}>
            <Menu.Segment withLabel={t('sort_option_label')}>
              {choices.map((choice) => {
                // Comparing by identity works because `chosen` was found in this same array.
                const isChosen = choice === chosen;
                // The arrow tells the direction in force for the chosen item, and for the others
                // the one they would start with.
                const shown = isChosen ? current.direction : choice.first;
                // Turns round only when the chosen item still has its first direction; otherwise
                // the first one is set. By name, ascending leads to descending, and choosing it
                // again leads back to ascending. Coming from another choice, it starts ascending.
                const next =
                  isChosen && shown === choice.first ? opposite(choice.first) : choice.first;
                return (
                  <Menu.SelectItem
                    key={choice.option}
                    value={{ option: choice.option, direction: next }}
                    selected={isChosen}
                    withLeftAccessory={<UIIcon src={choice.icon} size="small" />}
                  >
                    {t(choice.labelKey)}{' '}
                    <UIIcon
                      src={shown === ascending ? ArrowUp : ArrowDown}
                      width={12}
                      height={12}
                    />
                  </Menu.SelectItem>
                );
              })}
              {hasDirection && (
                <Menu.ActionItem value={defaultPreference}>
                  {t('sort_option_clear')}
                </Menu.ActionItem>
              )}
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

/**
 * Whatever isn't `ascending` counts as descending, so the result is always one of the two.
 */
function opposite(direction: number): number {
  return direction === ascending ? descending : ascending;
}

/** As events call it. */
export function sortNameOf({ option, direction }: SortPreference): string {
  const choice = choices.find((one) => one.option === option);
  // Clearing the order sends a preference without a direction, which ends here; so does an option
  // that isn't among the choices.
  if (!choice || direction === undefined) return 'clear';
  // By name with `descending` gives "alphabetical_desc".
  return `${choice.name}_${direction === ascending ? 'asc' : 'desc'}`;
}
