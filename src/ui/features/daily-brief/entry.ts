import type { ComponentType } from 'react';

export interface DailyBriefingTabPanelProps {
  isActive: boolean;
}

/** What needs the user today, as a tab of the start page. It isn't offered while there is none. */
export const loadDailyBriefingTabPanel:
  | (() => Promise<ComponentType<DailyBriefingTabPanelProps>>)
  | undefined = undefined;
