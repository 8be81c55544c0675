/*
 * Derives the suites from the catalogue of apps and from what is connected. Fixed descriptions of
 * two suites are joined with the connectors whose group_id names them, and the second atom builds
 * on the first to tell which suites are complete. Both follow the atoms they read, so a refreshed
 * catalogue or connection list is enough to update them.
 */
import { atom } from 'jotai';
import { t } from '#i18n/i18n.ts';
import type { ConnectorLogo } from '#ui/icons/connector-logos/connector-logo.tsx';
import { GoogleLogo } from '#ui/icons/connector-logos/drawn-logos.tsx';
import { MicrosoftLogo } from '#ui/icons/connector-logos/mark-logos.ts';
import { connectionsByTypeAtom, connectorsAtom } from '../model/connection-states.ts';
import type { Connector } from '../model/connector-records.ts';

export type ConnectorGroupId = 'google_suite' | 'microsoft_suite';

/** Apps of one suite, which are connected with a single sign-in. */
export interface ConnectorGroup {
  groupId: ConnectorGroupId;
  title: string;
  description: string;
  logo: ConnectorLogo;
  connectors: readonly Connector[];
  /**
   * In the order of the connectors. One without a type is left out, so the indexes of the two
   * lists need not match.
   */
  connectorTypes: readonly string[];
}

/** The suites of which the catalogue has apps. */
export const connectorGroupsAtom = atom((get): readonly ConnectorGroup[] => {
  const { data } = get(connectorsAtom);
  return describeGroups().flatMap((group) => {
    const connectors = data.filter(({ auth_details }) => auth_details?.group_id === group.groupId);
    const connectorTypes = connectors.flatMap(({ id_attrs }) => id_attrs?.type ?? []);
    // A suite without apps in the catalogue disappears, so a listed suite has at least one
    // connector.
    return connectors.length > 0 ? [{ ...group, connectors, connectorTypes }] : [];
  });
});

/** True for the suites of which every app is connected. */
export const connectedConnectorGroupsAtom = atom((get): Readonly<Record<string, true>> => {
  const connections = get(connectionsByTypeAtom);
  // An incomplete suite has no key at all rather than false: with Gmail connected but Calendar
  // not, google_suite is absent.
  return Object.fromEntries(
    get(connectorGroupsAtom)
      .filter(({ connectorTypes }) => connectorTypes.every((type) => connections.has(type)))
      .map(({ groupId }) => [groupId, true]),
  );
});

/** In the language of the moment. */
function describeGroups(): Omit<ConnectorGroup, 'connectors' | 'connectorTypes'>[] {
  // Built by a function because t must run when the atom is evaluated, not when the module loads.
  return [
    {
      groupId: 'google_suite',
      title: t('ecosystem_connector_google_suite_title'),
      description: t('ecosystem_connector_google_suite_description'),
      logo: GoogleLogo,
    },
    {
      groupId: 'microsoft_suite',
      title: t('ecosystem_connector_microsoft_suite_title'),
      description: t('ecosystem_connector_microsoft_suite_description'),
      logo: MicrosoftLogo,
    },
  ];
}
