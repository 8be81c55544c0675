/*
 * Words the outcome of a suite's sign-in as up to three sentences: newly connected, managed by
 * administrators, and unavailable. The managed apps come from the connections before the sign-in,
 * the unavailable ones from comparing the suite's types with the catalogue. The same search for
 * managed connections also decides which apps the sign-in leaves out, so both agree.
 */
import { getUiLocale, t } from '#i18n/i18n.ts';
import { getConnectionInfo } from '../model/connection-info.ts';
import { typeOfConnection } from '../model/connection-states.ts';
import type { Connector, ConnectorConnection } from '../model/connector-records.ts';
import { getConnectorRegistryEntry } from '../registry/connector-registry.ts';
import type { ConnectorGroup } from './connector-groups.tsx';

/** Which apps of a suite are connected now, which others look after, and which nobody may connect. */
export function describeGroupConnectResult(
  { connectorTypes }: Pick<ConnectorGroup, 'connectorTypes'>,
  newConnections: readonly ConnectorConnection[],
  connectionsBefore: readonly ConnectorConnection[],
  catalogueConnectors: readonly Connector[],
): string {
  const managed = findManaged(connectorTypes, connectionsBefore);
  // Managed types count as offered, so that an app the team has connected isn't also called
  // unavailable when the catalogue lacks it.
  const offered = new Set([
    ...catalogueConnectors.map(({ id_attrs }) => id_attrs?.type),
    ...managed.map(typeOfConnection),
  ]);
  // With gmail, googledrive and googleCalendar in the suite and only the first two offered,
  // googleCalendar remains.
  const missing = connectorTypes.filter((type) => !offered.has(type));
  const connected = joinNames(newConnections.map(nameOf));
  const managedNames = joinNames(managed.map(nameOf));
  const missingNames = joinNames(
    missing.map((type) => getConnectorRegistryEntry(type).displayName),
  );
  // An empty list of names gives an empty text, which drops its sentence; if all three are empty,
  // so is the message.
  return [
    connected && t('group_connector_connected', { connectors: connected }),
    managedNames && t('group_connector_admin_managed', { connectors: managedNames }),
    missingNames && t('group_connector_unavailable', { connectors: missingNames }),
  ]
    .filter(Boolean)
    .join(' ');
}

/** The connections of these types that administrators look after. */
export function findManaged(
  types: readonly string[],
  connections: readonly ConnectorConnection[],
): ConnectorConnection[] {
  return connections.filter(
    (connection) =>
      types.includes(typeOfConnection(connection) ?? '') &&
      getConnectionInfo(connection).teamConnector,
  );
}

function nameOf({ branding }: ConnectorConnection): string {
  return branding?.display_name ?? '';
}

function joinNames(names: readonly string[]): string {
  // Joins in the manner of the user's language, in English "Gmail and Google Drive". Empty names
  // are removed first, or they would leave gaps in the list.
  return new Intl.ListFormat(getUiLocale()).format(names.filter(Boolean));
}
