/*
 * Shows the agent studio to those who have the feature, with one tab for the agents and one for
 * past runs. The chosen tab lives in the address: a selection navigates, and the page reads the
 * tab back from there. The filter is plain state of the page and goes to the grid. Creating and
 * filtering report an event before they take effect.
 */
import { useEffect, useState } from 'react';
import { useNavigate, useSearchParams } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tabs } from '#ui/design/tabs/tabs.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useAgenticApps } from '../model/agent-queries.ts';
import { PastRunsList } from '../past-runs/past-runs-list.tsx';
import { AgentsGrid } from './agents-grid.tsx';
import * as styles from './agents-route-page.css.ts';
import {
  agentStudioFilterSelectEvent,
  agentStudioPageShownEvent,
  createAgentClickEvent,
} from './studio-events.ts';
import { type StudioFilter, StudioFilterMenu } from './studio-filter.tsx';
import { agentStudioTab, studioTabPath } from './studio-tab.ts';

/** The studio, for those who have it. */
export function AgentsRoutePage() {
  // Without the feature this gives false, which React draws as nothing. The page is a component of
  // its own, so its queries and its event don't run then either.
  return useFeatureEnabled('vesk_assist_2025_03_11_workflow_agents_tool') && <Studio />;
}

function Studio() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { reportQepEvent } = useAnalytics();
  // Since the address decides, a reload or a link opens the same tab. Selections replace the
  // history entry, so going back leaves the studio instead of stepping through the tabs.
  const tab = agentStudioTab(useSearchParams()[0]);
  // Undefined until the apps are loaded, so the past runs start with an empty list.
  const { data: apps = [] } = useAgenticApps();
  // Kept here and not in the grid, so the choice survives a look at the past runs.
  const [filter, setFilter] = useState<StudioFilter>('all');
  // Reports the visit once the page has rendered, not at every render. A change of tab or filter
  // doesn't count as another visit.
  useEffect(() => reportQepEvent(agentStudioPageShownEvent()), [reportQepEvent]);
  // The line takes no text itself, so nothing is handed over but the path.
  const create = () => {
    reportQepEvent(createAgentClickEvent());
    void navigate('/agents/create');
  };
  const choose = (next: StudioFilter) => {
    reportQepEvent(agentStudioFilterSelectEvent({ filter: next }));
    setFilter(next);
  };
  return (
    <div className={styles.page}>
      <h1 className={styles.title}>{t('agent_studio_page_title')}</h1>
      <p className={styles.subtitle}>{t('agent_studio_subtitle')}</p>
      {/* The new agent begins with the wish itself: this line grows into the whole prompt there. */}
      <StylelessButton className={styles.wish} onClick={create}>
        <UIIcon src={Sparkles} size="small" className={styles.sign} />
        {t('apps_v3_omnibox_input_placeholder')}
      </StylelessButton>
      <Tabs
        selectedTab={tab}
        onSelection={(id) => void navigate(studioTabPath(id), { replace: true })}
      >
        <div className={styles.bar}>
          <div className={styles.tabs}>
            <Tabs.Group aria-label={t('agent_studio_page_title')}>
              <Tabs.Tab id="agents">{t('agent_studio_nav_label')}</Tabs.Tab>
              <Tabs.Tab id="past-runs">{t('agent_studio_past_runs_tab_label')}</Tabs.Tab>
            </Tabs.Group>
          </div>
          {tab === 'agents' && <StudioFilterMenu filter={filter} onChange={choose} />}
        </div>
        <Tabs.Panel tabId="agents">
          <AgentsGrid filter={filter} />
        </Tabs.Panel>
        <Tabs.Panel tabId="past-runs">
          <PastRunsList apps={apps} />
        </Tabs.Panel>
      </Tabs>
    </div>
  );
}
