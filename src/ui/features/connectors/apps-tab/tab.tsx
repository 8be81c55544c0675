/*
 * Shows all apps with a filter and a search, and keeps them fresh while the tab is open. Combined
 * connections are narrowed by the filter, given keywords and searched, and the entries that are
 * left go to AppLists together with the suites. Until the data is loaded there is a skeleton, or
 * an error with a retry button if the last refresh failed. useFreshConnections asks again when the
 * tab opens and when the user returns, and on a timer while loading or syncing goes on.
 */
import { useCallback, useEffect, useMemo, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { SegmentedControl } from '#ui/design/segmented-control/segmented-control.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { useCombinedConnections } from '../model/combined-connections.ts';
import { getConnectionInfo, typeOfEntry } from '../model/connection-info.ts';
import { isNotBrowserExtensionConnection } from '../model/connection-states.ts';
import {
  type ConnectorEntry,
  isBrowserExtensionEntry,
  isConnectorConnection,
} from '../model/connector-records.ts';
import { useRefreshConnections } from '../model/use-connection-states.ts';
import { AppLists, AppListsSkeleton } from './app-lists.tsx';
import * as styles from './apps-tab.css.ts';
import { getSearchKeywords } from './search-keywords.ts';
import { useAppsSettingsSearch } from './use-apps-settings-search.ts';
import { useConsolidatedConnectorGroups } from './use-consolidated-connector-groups.ts';

/** Milliseconds between two looks whether the apps are there and have been read, while the user looks on. */
const checkIntervalMs = 10_000;

/** All apps: what needs care, what is connected, what can be. */
export function Tab() {
  const { t } = useTranslation();
  const { data, loaded } = useCombinedConnections(isNotBrowserExtensionConnection);
  // A connection that is still being read keeps the timer going, so its row changes without the
  // user doing anything.
  const isAnySyncing = data.connections.some((it) => getConnectionInfo(it).isSyncInProgress);
  const { hasFailed, retry } = useFreshConnections(!loaded || isAnySyncing);
  const [showsMine, setShowsMine] = useState(false);
  // Kept between renders, so typing in the search does not build all keywords anew.
  const items = useMemo(
    () =>
      data.combinedDeduplicated
        .filter((entry) => !showsMine || isMine(entry))
        .map((entry) => ({ id: idOf(entry), keywords: getSearchKeywords(entry), entry })),
    [data, showsMine],
  );
  const search = useAppsSettingsSearch(items);
  const { searchQuery, setSearchQuery } = search;
  // Suites are searched apart from the entries, by the same query.
  const groups = useConsolidatedConnectorGroups(searchQuery);
  const entries = search.results.results.map(({ item }) => item.entry);
  // Suites don't pass through isMine, so they are left out as a whole under My apps.
  const shownGroups = showsMine ? [] : groups;
  // Both have to be reset: either one alone can leave the list empty.
  const clear = () => {
    setSearchQuery('');
    setShowsMine(false);
  };
  // Failure is shown only before the first load; later the lists stay as they are. The message for
  // no matches counts suites too, so a query that finds just a suite still shows it. A query of
  // spaces does not count as searching.
  return (
    <div className={styles.tab}>
      <div className={styles.tools}>
        <SegmentedControl
          aria-label={t('settings_apps')}
          selectedValue={showsMine ? 'mine' : 'all'}
          onSelection={(value) => setShowsMine(value === 'mine')}
        >
          <SegmentedControl.Option className={styles.filterOption} value="all">
            {t('settings_apps_tab_all')}
          </SegmentedControl.Option>
          <SegmentedControl.Option className={styles.filterOption} value="mine">
            {t('settings_apps_tab_mine')}
          </SegmentedControl.Option>
        </SegmentedControl>
        <TextInput.Container className={styles.search}>
          <TextInput.Accessory position="start">
            <UIIcon src={Search} size="small" />
          </TextInput.Accessory>
          <TextInput.Input
            type="search"
            aria-label={t('search')}
            placeholder={t('search')}
            value={searchQuery}
            onChange={(event) => setSearchQuery(event.target.value)}
            onFocus={search.onSearchInputFocus}
            onBlur={search.onSearchInputBlur}
          />
        </TextInput.Container>
      </div>
      {!loaded && hasFailed && (
        <div className={styles.nothing} role="alert">
          <b className={styles.nothingTitle}>{t('generic_error_message')}</b>
          <Button variant="opacity" onClick={retry}>
            {t('try_again')}
          </Button>
        </div>
      )}
      {!loaded && !hasFailed && <AppListsSkeleton />}
      {loaded && entries.length + shownGroups.length === 0 && (
        <div className={styles.nothing}>
          <b className={styles.nothingTitle}>{t('settings_apps_filter_no_matches')}</b>
          <span>{t('settings_apps_filter_no_matches_subtext')}</span>
          <Button variant="opacity" onClick={clear}>
            {t('settings_apps_filter_no_matches_clear_filters')}
          </Button>
        </div>
      )}
      {loaded && (
        <AppLists entries={entries} groups={shownGroups} isSearching={searchQuery.trim() !== ''} />
      )}
    </div>
  );
}

/** What is shown at first may be some minutes old. While more is expected it is asked for again. */
function useFreshConnections(isMoreExpected: boolean): { hasFailed: boolean; retry: () => void } {
  const refresh = useRefreshConnections();
  const [hasFailed, setHasFailed] = useState(false);
  // The last refresh to settle decides hasFailed. A failed first load therefore clears by itself
  // when a later timed refresh succeeds.
  const update = useCallback(() => {
    refresh().then(
      () => setHasFailed(false),
      () => setHasFailed(true),
    );
  }, [refresh]);
  useEffect(() => {
    // They may have connected an app in the browser, which can't always lead back to us.
    const userReturned = () => document.visibilityState === 'visible' && update();
    // Both events are needed: another window can take the focus while the page stays visible, and
    // a page can become visible without a focus event.
    window.addEventListener('focus', userReturned);
    document.addEventListener('visibilitychange', userReturned);
    return () => {
      window.removeEventListener('focus', userReturned);
      document.removeEventListener('visibilitychange', userReturned);
    };
  }, [update]);
  useEffect(() => {
    // Runs again when isMoreExpected changes, so there is one last refresh after loading and
    // syncing are over.
    update();
    if (!isMoreExpected) return;
    // The timer belongs to this effect and is cleared when the tab closes or nothing more is
    // expected, so two never run side by side.
    const timer = setInterval(update, checkIntervalMs);
    return () => clearInterval(timer);
  }, [update, isMoreExpected]);
  return { hasFailed, retry: update };
}

/**
 * An extension is in the list whether it is connected or not, so its flag decides. Of the others,
 * only a connection record is the user's own.
 */
function isMine(entry: ConnectorEntry): boolean {
  return isBrowserExtensionEntry(entry) ? entry.connected : isConnectorConnection(entry);
}

/**
 * The word in front keeps the kinds apart, as an extension and a connection could have the same
 * id. A connector has no connection id and goes by its type, such as 'connector jira'.
 */
function idOf(entry: ConnectorEntry): string {
  if (isBrowserExtensionEntry(entry)) return `extension ${entry.id}`;
  if (isConnectorConnection(entry)) return `connection ${entry.id_attributes?.id}`;
  return `connector ${typeOfEntry(entry)}`;
}
