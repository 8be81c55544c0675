/*
 * Shows one settings tab at a time under a tab list that also works by keyboard. The tabs are
 * collected at build time from the folders beside this module. The address decides which one is
 * open, so a click or an arrow key only navigates, and the page redraws from the new parameter.
 */
import { type KeyboardEvent, useEffect } from 'react';
import { useNavigate, useParams } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { Title } from '#ui/design/text/title.tsx';
import * as styles from './settings.css.ts';
import type { SettingsTab } from './settings-tab.ts';

const modules = import.meta.glob<{ default: SettingsTab }>('./*/tab.tsx', { eager: true });
const tabs = Object.values(modules)
  .map((module) => module.default)
  .sort((a, b) => a.order - b.order);

/** Everything that the user can set, by subject. */
export function SettingsPage() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { tab: id } = useParams();
  // An absent or unknown id, as at "/settings", opens the tab with the lowest order.
  const current = tabs.find((tab) => tab.id === id) ?? tabs[0];
  useEffect(() => {
    const title = document.title;
    document.title = t('settings_tab_title');
    return () => {
      document.title = title;
    };
  }, [t]);
  if (!current) return null;

  // Replacing the history entry makes Back leave the settings instead of walking through the tabs
  // visited.
  const open = (tab: SettingsTab) => navigate(`/settings/${tab.id}`, { replace: true });
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key];
    // Wraps at both ends: with three tabs, left from the first gives (0 - 1 + 3) % 3 = 2, the
    // last. Other keys have no step and keep their default action.
    const next = step && tabs[(tabs.indexOf(current) + step + tabs.length) % tabs.length];
    if (!next) return;
    event.preventDefault();
    open(next);
    // Every tab's button is already drawn, and a tabIndex of -1 still accepts focus from code.
    document.getElementById(`tab-${next.id}`)?.focus();
  };
  return (
    <div className={styles.page}>
      <Title tagName="h1" size="medium">
        {t('settings_title')}
      </Title>
      <div role="tablist" className={styles.tabs} onKeyDown={onKeyDown}>
        {tabs.map((tab) => (
          <button
            key={tab.id}
            id={`tab-${tab.id}`}
            type="button"
            role="tab"
            aria-selected={tab === current}
            aria-controls="settings-panel"
            tabIndex={tab === current ? 0 : -1}
            className={styles.tab}
            onClick={() => open(tab)}
          >
            {t(tab.titleKey)}
          </button>
        ))}
      </div>
      <div id="settings-panel" role="tabpanel" aria-labelledby={`tab-${current.id}`}>
        <current.Content />
      </div>
    </div>
  );
}
