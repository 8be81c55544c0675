/*
 * Maps the source of a hit to the application's record, or refuses it when its identity is
 * incomplete.
 */
import type { ConnectorInfo as ApiConnectorInfo } from '#api/records/search-hit.ts';
import type { ConnectorInfo } from '#api/search-result.ts';
import { camelCased } from '#runtime/camel-cased.ts';

/** Null without id, name and type. When lenient, these may be empty. */
export function mapConnectorInfo(
  info: ApiConnectorInfo | undefined,
  lenient = false,
): ConnectorInfo | null {
  const { connector_id, connector_name, connector_type } = info ?? {};
  // Missing values are refused even when lenient; leniency concerns empty ones. A connector_name
  // of '' gives null by default, but a record with an empty name when lenient is true.
  if (connector_id == null || connector_name == null || connector_type == null) return null;
  if (!lenient && !(connector_id && connector_name && connector_type)) return null;
  return {
    connectorId: connector_id,
    connectorType: connector_type,
    connectorName: connector_name,
    displayName: info?.display_name ?? '',
    connectorIconUrl: info?.connector_icon_url ?? '',
    platform: info?.platform ?? null,
    icon: camelCased(info?.icon),
  };
}
