import { useMemo } from 'react';
import type { ConnectorRecord } from '#api/records/connection.ts';
import { useTranslation, useUiLocale } from '#i18n/use-translation.ts';
import { connectionToFilter } from '#typeahead/search-filters/filter-options.ts';
import { useConnectors } from '#ui/features/connectors/entry.ts';
import { browserHistoryConnectorId, localFileConnectorId } from '#ui/features/results/entry.ts';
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
  const { t } = useTranslation();
  const locale = useUiLocale();
  const { connections } = useConnectors();
  const isLocalFilesEnabled = useSettings('localFiles').settings?.localFiles?.enabled === true;
  return useMemo(() => {
    const localFiles: FilterOf<'connector'> = {
      id: localFileConnectorId,
      type: 'connector',
      parameters: {
        connectorId: localFileConnectorId,
        displayName: t('local_file_filter_display_name'),
      },
    };
    const filters = [
      ...connections.flatMap((connection) => connectionToFilter(connection) ?? []),
      ...browserHistoryConnectors.flatMap((connector) => connectionToFilter({ connector }) ?? []),
      ...(isLocalFilesEnabled ? [localFiles] : []),
      // Also what an old address names, so that it can be taken away.
      ...active,
    ].filter(({ id }) => id !== 'browser_extension');
    const unique = [...new Map(filters.toReversed().map((filter) => [filter.id, filter])).values()];
    const sorted = unique.sort((a, b) => nameOf(a).localeCompare(nameOf(b), locale));
    return {
      connectorFilters: sorted.filter(({ id }) => id !== browserHistoryConnectorId),
      browserHistoryFilters: sorted.filter(({ id }) => id === browserHistoryConnectorId),
    };
  }, [t, locale, connections, browserHistoryConnectors, isLocalFilesEnabled, active]);
}

export function nameOf({ id, parameters }: FilterOf<'connector'>): string {
  return parameters.displayName ?? id;
}
