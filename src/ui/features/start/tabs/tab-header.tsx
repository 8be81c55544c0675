import type { Ref } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import type { StartPageTab, TabLabel } from './start-page-tab.ts';
import * as styles from './tabs.css.ts';

export interface TabHeaderProps {
  tabLabels: readonly TabLabel[];
  selectedTab: StartPageTab | undefined;
  onTabSelection: (tabId: StartPageTab) => void;
  /** The place at the end of the row, for what belongs to the panel. */
  ref?: Ref<HTMLDivElement>;
}

/** A row of tabs, with room for a menu at its end. */
export function TabHeader({ tabLabels, selectedTab, onTabSelection, ref }: TabHeaderProps) {
  const { t } = useTranslation();
  return (
    <div className={styles.header}>
      <div role="tablist" aria-label={t('home')} className={styles.tabs}>
        {tabLabels.map(({ tabId, label }) => (
          <Button
            key={tabId}
            role="tab"
            aria-selected={tabId === selectedTab}
            data-testid={`start-page-tab-${tabId}`}
            variant={tabId === selectedTab ? 'opacity' : 'borderless'}
            className={styles.tab}
            onClick={() => onTabSelection(tabId)}
          >
            {label}
          </Button>
        ))}
      </div>
      <div ref={ref} className={styles.headerEnd} />
    </div>
  );
}
TabHeader.displayName = 'TabHeader';
