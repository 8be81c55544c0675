/*
 * Gathers the apps that can be offered as filters from the user's connections, the browser history
 * connectors, the local files setting and the filters already active. Duplicates are merged by id,
 * the rest is sorted by shown name, and the result is split into browser history and everything
 * else. The memo holds only as long as the lists passed in keep their identity.
 */
import { useMemo } from 'react';
import type { ConnectorRecord } from '#api/records/connection.ts';
import { useUiLocale } from '#i18n/use-translation.ts';
import {
  browserHistoryConnectorId,
  connectionToFilter,
  localFilesFilter,
} from '#typeahead/search-filters/filter-options.ts';
import { useConnectors } from '#ui/features/connectors/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import type { FilterOf } from './use-page-filters.ts';

export interface ConnectorFilterOptions {
  connectorFilters: readonly FilterOf<'connector'>[];
  browserHistoryFilters: readonly FilterOf<'connector'>[];
}

/** The apps that a search can be narrowed to, by name. */
export function useConnectorFilterOptions(
  browserHistoryConnectors: readonly ConnectorRecord[],
  active: readonly FilterOf<'connector'>[],
): ConnectorFilterOptions {
  const locale = useUiLocale();
  const { connections } = useConnectors();
  const isLocalFilesEnabled = useSettings('localFiles').settings?.localFiles?.enabled === true;
  return useMemo(() => {
    // connectionToFilter may give nothing for a connection; the empty array makes flatMap leave it
    // out.
    const filters = [
      ...connections.flatMap((connection) => connectionToFilter(connection) ?? []),
      ...browserHistoryConnectors.flatMap((connector) => connectionToFilter({ connector }) ?? []),
      ...(isLocalFilesEnabled ? [localFilesFilter()] : []),
      // Also what an old address names, so that it can be taken away.
      ...active,
    ].filter(({ id }) => id !== 'browser_extension');
    // A Map keeps the last value set for a key, so the list is reversed to let the first of equal
    // ids win. With "slack" from a connection and "slack" from the active filters, the active one
    // is set first and the connection's replaces it.
    const unique = [...new Map(filters.toReversed().map((filter) => [filter.id, filter])).values()];
    const sorted = unique.sort((a, b) => nameOf(a).localeCompare(nameOf(b), locale));
    return {
      connectorFilters: sorted.filter(({ id }) => id !== browserHistoryConnectorId),
      browserHistoryFilters: sorted.filter(({ id }) => id === browserHistoryConnectorId),
    };
  }, [locale, connections, browserHistoryConnectors, isLocalFilesEnabled, active]);
}

/**
 * Sorting and display both use this name, so a filter without a display name is sorted by the id
 * that is shown.
 */
export function nameOf({ id, parameters }: FilterOf<'connector'>): string {
  return parameters.displayName ?? id;
}
