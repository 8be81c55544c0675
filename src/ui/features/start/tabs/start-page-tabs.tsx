/*
 * Shows the row of tabs on the start page and the one panel that belongs to the selected tab. The
 * selection comes from useSelectedTab and each panel is loaded late, with a tall placeholder in
 * its stead. The header also offers an element at its end, which is handed to the stacks panel for
 * its own button. Choosing the stacks tab is reported to analytics on the side.
 */
import { memo, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { loadDailyBriefingTabPanel } from '#ui/features/daily-brief/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { CrashBoundary } from '#ui/shell/crash-boundary.tsx';
import { startPageActionEvent } from '../start-events.ts';
import { type StartPageTab, useSelectedTab, useStartPageTabs } from './start-page-tab.ts';
import { TabHeader } from './tab-header.tsx';
import * as styles from './tabs.css.ts';

const PanelToCome = () => <div className={styles.panelToCome} />;

const DailyBriefing = latePart(loadDailyBriefingTabPanel, PanelToCome);
const Stacks = latePart(
  async () => (await import('#ui/features/stacks-list/entry.ts')).StacksTabPanel,
  PanelToCome,
);
const Agents = latePart(
  async () => (await import('#ui/features/agents/entry.ts')).AgentsTabPanel,
  PanelToCome,
);

/** What the user comes back to: the day, their stacks and their agents. Only one of them is there. */
export const StartPageTabs = memo(function StartPageTabs() {
  const tabLabels = useStartPageTabs();
  const { selectedTab, setSelectedTab } = useSelectedTab(tabLabels);
  const { reportQepEvent } = useAnalytics();
  // Undefined until the settings have arrived; it is only used for the report.
  const filter = useSettings('startPageStackFilterPreference').settings
    ?.startPageStackFilterPreference;
  // State and not a ref: the element exists only after the header has mounted, and setting it must
  // cause a render so that the panel receives it. Until then the panel gets null.
  const [headerEnd, setHeaderEnd] = useState<HTMLElement | null>(null);
  // The key gives each tab a boundary of its own, so a crash in one panel is left behind when the
  // user switches to another.
  return (
    <section className={styles.section}>
      <TabHeader
        ref={setHeaderEnd}
        tabLabels={tabLabels}
        selectedTab={selectedTab}
        onTabSelection={(tab) => {
          // The report isn't awaited and its failure is swallowed, so that choosing a tab works
          // even when the import fails.
          if (tab === 'stacks') reportStacksTab(reportQepEvent, filter).catch(() => {});
          setSelectedTab(tab);
        }}
      />
      <CrashBoundary key={selectedTab}>
        <Panel tab={selectedTab} headerEnd={headerEnd} />
      </CrashBoundary>
    </section>
  );
});

/** The names of the filters come with the panel. */
async function reportStacksTab(
  report: (event: QepEvent) => void,
  filter: number | undefined,
): Promise<void> {
  const { stackFilterName } = await import('#ui/features/stacks-list/entry.ts');
  report(
    startPageActionEvent({
      startPageAction: 'click_stacks_tab',
      featureLine: 'stacks',
      actionSurfaceComponent: 'stacks',
      veskStackFilterName: stackFilterName(filter),
    }),
  );
}

interface PanelProps {
  tab: StartPageTab | undefined;
  headerEnd: HTMLElement | null;
}

/**
 * Without a selected tab this renders nothing.
 */
function Panel({ tab, headerEnd }: PanelProps) {
  if (tab === 'daily-briefing') return <DailyBriefing isActive />;
  if (tab === 'stacks') return <Stacks headerButtonSlot={headerEnd} isActive />;
  return tab === 'agents' && <Agents isActive />;
}
