import { getDefaultStore } from 'jotai';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import { loadDailyBriefingTabPanel } from '#ui/features/daily-brief/entry.ts';
import { chosenTabAtom } from './start-page-tab.ts';

/**
 * Begins to load the brief for the day when it is what the user will see first. It is the largest part of
 * the start page, and would otherwise wait until all the rest is drawn.
 */
export async function loadFirstPanel(): Promise<void> {
  const chosen = getDefaultStore().get(chosenTabAtom);
  if (chosen && chosen !== 'daily-briefing') return;
  const flag = await getCachedOrFetchFeatureValue('kwy_growth_2026_03_10_daily_summary');
  if (isFeatureOn(flag)) await loadDailyBriefingTabPanel();
}
