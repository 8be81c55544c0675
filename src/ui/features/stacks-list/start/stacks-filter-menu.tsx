/*
 * Lets the user choose which stacks the start page shows, and gives events a name for that choice.
 * The choice lives in the setting `startPageStackFilterPreference`, which stacks-tab-panel.tsx
 * reads as well, so the menu hands nothing to the panel directly. The company's stacks are offered
 * only while some are published.
 */
import { useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { Person, Stack } from '#ui/design/icons/glyphs.ts';
import {
  audienceIcon,
  stackFilterChangeEvent,
  usePublishedStacks,
} from '#ui/features/stacks/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { type StackFilterChoice, StackPageFilter } from '../data/stack-filter.ts';
import { StackFilterMenu } from '../page/stack-filter-menu.tsx';

/**
 * `value` is what the setting stores, `labelKey` leads to the text in the menu, and `name` is what
 * events carry.
 */
const rows: readonly StackFilterChoice[] = [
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
  // A missing or unknown option counts as 'for_you', the name of `all`, just as the menu falls
  // back to `all` when nothing is stored.
  return rows.find(({ value }) => value === option)?.name ?? 'for_you';
}

/** Chooses which stacks the start page shows. */
export function StacksFilterMenu() {
  const { reportQepEvent } = useAnalytics();
  const { settings, set } = useSettings('startPageStackFilterPreference');
  const chosen = settings?.startPageStackFilterPreference ?? StackPageFilter.all;
  const { stacks: published, isLoaded } = usePublishedStacks();
  const hasPublished = published.length > 0;

  // There would be nothing to see, and no row to choose something else from.
  const isUseless = isLoaded && !hasPublished && chosen === StackPageFilter.company;
  // Waits for `isLoaded`, because an empty list may just not have come yet, and a valid choice of
  // the company's stacks would be overwritten. Once `all` is stored, `isUseless` is false again.
  useEffect(() => {
    if (isUseless) void set('startPageStackFilterPreference', StackPageFilter.all);
  }, [isUseless, set]);

  const choose = ({ value, name }: StackFilterChoice) => {
    const event = stackFilterChangeEvent({
      featureLine: 'stacks',
      actionSurfaceComponent: 'tab_panel',
      veskStackFilterName: name,
    });
    reportQepEvent(event);
    void set('startPageStackFilterPreference', value);
  };

  const choices = rows.filter(({ value }) => value !== StackPageFilter.company || hasPublished);
  return <StackFilterMenu choices={choices} filter={chosen} onChoose={choose} />;
}
StacksFilterMenu.displayName = 'StacksFilterMenu';
