import { memo, useState } from 'react';
import { loadDailyBriefingTabPanel } from '#ui/features/daily-brief/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { CrashBoundary } from '#ui/shell/crash-boundary.tsx';
import { type StartPageTab, useSelectedTab, useStartPageTabs } from './start-page-tab.ts';
import { TabHeader } from './tab-header.tsx';
import * as styles from './tabs.css.ts';

const PanelToCome = () => <div className={styles.panelToCome} />;

const DailyBriefing = loadDailyBriefingTabPanel && latePart(loadDailyBriefingTabPanel, PanelToCome);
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
  const [headerEnd, setHeaderEnd] = useState<HTMLElement | null>(null);
  return (
    <section className={styles.section}>
      <TabHeader
        ref={setHeaderEnd}
        {...{ tabLabels, selectedTab }}
        onTabSelection={setSelectedTab}
      />
      <CrashBoundary key={selectedTab} fallback={null}>
        <Panel tab={selectedTab} headerEnd={headerEnd} />
      </CrashBoundary>
    </section>
  );
});

interface PanelProps {
  tab: StartPageTab | undefined;
  headerEnd: HTMLElement | null;
}

function Panel({ tab, headerEnd }: PanelProps) {
  if (tab === 'daily-briefing') return DailyBriefing && <DailyBriefing isActive />;
  if (tab === 'stacks') return <Stacks headerButtonSlot={headerEnd} isActive />;
  return tab === 'agents' && <Agents isActive />;
}
