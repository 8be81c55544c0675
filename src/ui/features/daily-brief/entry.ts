import type { ComponentType } from 'react';

export interface DailyBriefingTabPanelProps {
  isActive: boolean;
}

/** What needs the user today, as a tab of the start page. */
export async function loadDailyBriefingTabPanel(): Promise<
  ComponentType<DailyBriefingTabPanelProps>
> {
  return (await import('./page/daily-briefing-tab-panel.tsx')).DailyBriefingTabPanel;
}
