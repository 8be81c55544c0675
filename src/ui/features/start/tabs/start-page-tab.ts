import { useAtom } from 'jotai';
import { atomWithStorage } from 'jotai/utils';
import { useTranslation } from '#i18n/use-translation.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';

export type StartPageTab = 'daily-briefing' | 'stacks' | 'agents';

export interface TabLabel {
  tabId: StartPageTab;
  label: string;
}

/** The tabs that this user has, in their order. */
export function useStartPageTabs(): readonly TabLabel[] {
  const { t } = useTranslation();
  const hasBrief = useFeatureEnabled('kwy_growth_2026_03_10_daily_summary');
  return [
    ...(hasBrief ? [{ tabId: 'daily-briefing', label: t('daily_briefing') } as const] : []),
    { tabId: 'stacks', label: t('stacks') },
    { tabId: 'agents', label: t('agents') },
  ];
}

export const chosenTabAtom = atomWithStorage<StartPageTab | null>('startPageTab', null, undefined, {
  getOnInit: true,
});

/** The tab that the user chose last, also before a restart. The first one when it isn't offered. */
export function useSelectedTab(tabs: readonly TabLabel[]) {
  const [chosen, setSelectedTab] = useAtom(chosenTabAtom);
  const { tabId: selectedTab } = tabs.find(({ tabId }) => tabId === chosen) ?? tabs[0] ?? {};
  return { selectedTab, setSelectedTab };
}
