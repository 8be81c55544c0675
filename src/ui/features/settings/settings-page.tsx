/*
 * Gathers the settings tabs that the features contribute and shows the one named in the address.
 * Choosing a tab navigates, and the new address in turn decides which tab is current, so the page
 * keeps no selection of its own. Each choice replaces the history entry, so going back doesn't
 * step through the tabs.
 */
import { lazy, Suspense } from 'react';
import { useNavigate, useParams } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { Tabs } from '#ui/design/tabs/tabs.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { features } from '#ui/shell/feature.ts';
import { LoadingStatus } from '#ui/shell/pages/loading-status.tsx';
import { useSettingsSectionVisibility } from '#ui/shell/settings-section-visibility.ts';
import { useWindowTitle } from '#ui/shell/state/use-window-title.ts';
import { SettingsBanner } from './banner/settings-banner.tsx';
import * as styles from './settings.css.ts';

/**
 * Built once at module level: lazy() called during a render would make a new component each time
 * and mount the tab afresh. The code of a tab is loaded when it is first rendered.
 */
const allTabs = features
  .flatMap(({ settingsTabs = [] }) => settingsTabs)
  .map(({ load, ...tab }) => ({
    ...tab,
    Content: lazy(async () => ({ default: (await load()).Tab })),
  }))
  .sort((a, b) => a.order - b.order);

/** Everything that the user can set, by subject. */
export function SettingsPage() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { tab: id } = useParams();
  const visibility = useSettingsSectionVisibility();
  const tabs = allTabs.filter(({ isShown }) => !isShown || isShown(visibility));
  // An id that is missing, unknown or hidden at the moment falls back to the first visible tab;
  // the address stays as it is.
  const current = tabs.find((tab) => tab.id === id) ?? tabs[0];
  useWindowTitle(t('settings_tab_title'));
  if (!current) return null;
  return (
    <div className={styles.page}>
      <Title tagName="h1" size="medium" weightVariant="emphasized">
        {t('settings_title')}
      </Title>
      <SettingsBanner />
      <Tabs
        selectedTab={current.id}
        onSelection={(tab) => navigate(`/settings/${tab}`, { replace: true })}
      >
        <Tabs.Group
          variant="responsive"
          containerClassName={styles.tabs}
          aria-label={t('settings_title')}
        >
          {tabs.map((tab) => (
            <Tabs.Tab key={tab.id} id={tab.id}>
              {t(tab.titleKey)}
            </Tabs.Tab>
          ))}
        </Tabs.Group>
        <Tabs.Panel tabId={current.id}>
          <Suspense fallback={<LoadingStatus />}>
            <current.Content />
          </Suspense>
        </Tabs.Panel>
      </Tabs>
    </div>
  );
}
