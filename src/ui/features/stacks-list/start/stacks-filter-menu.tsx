import { useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Filter, Person, Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import {
  audienceIcon,
  stackFilterChangeEvent,
  usePublishedStacks,
} from '#ui/features/stacks/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { StackPageFilter } from '../data/stack-filter.ts';

interface FilterRow {
  value: number;
  labelKey: PlainMessageKey;
  /** What events call the filter. */
  name: string;
  icon: Glyph;
}

const rows: readonly FilterRow[] = [
  { value: StackPageFilter.all, labelKey: 'for_you_label', name: 'for_you', icon: Stack },
  {
    value: StackPageFilter.createdByMe,
    labelKey: 'created_by_you_filter',
    name: 'created_by_you',
    icon: audienceIcon('invited', true),
  },
  {
    value: StackPageFilter.sharedWithMe,
    labelKey: 'shared_with_you_filter',
    name: 'shared_with_you',
    icon: Person,
  },
  {
    value: StackPageFilter.company,
    labelKey: 'company_stack_filter',
    name: 'from_my_company',
    icon: audienceIcon('team', true),
  },
];

/** What events call the stacks that the user has chosen to see. */
export function stackFilterName(option: number | undefined): string {
  return rows.find(({ value }) => value === option)?.name ?? 'for_you';
}

/** Chooses which stacks the start page shows. */
export function StacksFilterMenu() {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { settings, set } = useSettings('startPageStackFilterPreference');
  const chosen = settings?.startPageStackFilterPreference ?? StackPageFilter.all;
  const { stacks: published, isLoaded } = usePublishedStacks();
  const hasPublished = published.length > 0;

  // There would be nothing to see, and no row to choose something else from.
  const isUseless = isLoaded && !hasPublished && chosen === StackPageFilter.company;
  useEffect(() => {
    if (isUseless) void set('startPageStackFilterPreference', StackPageFilter.all);
  }, [isUseless, set]);

  const choose = ({ value, name }: FilterRow) => {
    const event = stackFilterChangeEvent({
      featureLine: 'stacks',
      actionSurfaceComponent: 'tab_panel',
      veskStackFilterName: name,
    });
    reportQepEvent(event);
    void set('startPageStackFilterPreference', value);
  };

  // Who doesn't see all of their stacks should know why.
  const filter = rows.find(({ value }) => value === chosen && value !== StackPageFilter.all);
  const filterName = filter && t(filter.labelKey);
  return (
    <Menu.Wrapper<FilterRow> onSelection={choose}>
      {({ getTriggerProps, getContentProps }) => (
        <>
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
          <Menu.Content {...getContentProps()} minWidth={236}>
            <Menu.Segment withLabel={t('filter_option_label')}>
              {rows
                .filter(({ value }) => value !== StackPageFilter.company || hasPublished)
                .map((row) => (
                  <Menu.SelectItem
                    key={row.value}
                    value={row}
                    selected={row.value === chosen}
                    withLeftAccessory={<UIIcon src={row.icon} size="small" />}
                  >
                    {t(row.labelKey)}
                  </Menu.SelectItem>
                ))}
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
StacksFilterMenu.displayName = 'StacksFilterMenu';
