import type { ConnectorRecord } from '#api/records/connection.ts';
import { browserHistoryConnectorId } from '#typeahead/search-filters/filter-options.ts';
import type { PageResult } from './page-result.ts';

/** What stands for a browser's profile among the filters, if the result comes from one. */
export function browserHistoryConnectorOf({
  connectorInfo,
}: PageResult): ConnectorRecord | undefined {
  if (!connectorInfo?.connectorId?.startsWith('vesk_desktop_browser:')) return undefined;
  const { connectorId: id, displayName } = connectorInfo;
  return {
    id_attrs: { id, type: browserHistoryConnectorId },
    branding: { display_name: displayName },
  };
}
