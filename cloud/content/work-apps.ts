/*
 * Derives the list of connectors and the list of connections from one table, so an entry added to
 * `workApps` appears in both. The key of an entry is its id in either answer, which lets a caller
 * match them. Nothing is looked up: each user gets the same connections, told apart only by their
 * e-mail address.
 */
import type { CloudPart } from '../cloud-part.ts';
import type { WorkApp } from '../workspace/generate-items.ts';

/** The apps that the team works with, and that everyone has connected. */
export const workApps: Readonly<Record<WorkApp, { displayName: string; connectorType: string }>> = {
  gmail: { displayName: 'Gmail', connectorType: 'gmail' },
  slack: { displayName: 'Slack', connectorType: 'slack' },
  notion: { displayName: 'Notion', connectorType: 'notion' },
  jira: { displayName: 'Jira', connectorType: 'jira' },
  googlecalendar: { displayName: 'Google Calendar', connectorType: 'googleCalendar' },
  havlund: { displayName: 'Havlund', connectorType: 'havlund' },
};

/** Which work apps there are, and which are connected. */
export const connectors: CloudPart = {
  routes: {
    // Id and type are not interchangeable: "googlecalendar" has the type "googleCalendar", with a
    // capital C.
    veskConnectorMetadataListConnectors: () => ({
      connectors: Object.entries(workApps).map(([id, { displayName, connectorType }]) => ({
        id_attrs: { id, type: connectorType, platform: { '.tag': 'duarc' } },
        branding: { display_name: displayName },
        details: { supports_upstream: true },
      })),
    }),
    // The connection takes the app's id as its own, so there is one for each app.
    veskConnectorMetadataListConnections: (_, { user }) => ({
      connections: Object.entries(workApps).map(([id, { displayName, connectorType }]) => ({
        id_attributes: {
          id,
          connector: { id, type: connectorType, platform: { '.tag': 'duarc' } },
        },
        connection_status: { '.tag': 'connected' },
        metadata: { owner: { owner: { '.tag': 'user' } }, display_identifier: user.email },
        branding: { display_name: displayName },
      })),
    }),
  },
};
