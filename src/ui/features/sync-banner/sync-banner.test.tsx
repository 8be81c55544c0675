/*
 * Renders the view with made-up connections and suites and compares the wording. No connector
 * state is needed, as everything comes in through props.
 */
import { expect, it } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { ConnectorConnection, ConnectorGroup } from '#ui/features/connectors/entry.ts';
import { ConnectionSyncBannerView } from './connection-sync-banner.tsx';

const names: Record<string, string> = { gmail: 'Gmail', slack: 'Slack', jira: 'Jira' };
/**
 * A type without an entry in names is displayed under the type itself.
 */
const connection = (type: string): ConnectorConnection => ({
  id_attributes: { id: type, connector: { id: type, type } },
  connector: { branding: { display_name: names[type] ?? type } },
});
/**
 * The logo renders nothing, so the status text begins directly with the message.
 */
const suite = (title: string, ...connectorTypes: string[]) =>
  ({ groupId: title, title, connectorTypes, logo: () => null }) as unknown as ConnectorGroup;
const google = suite('Google Workspace', 'gmail', 'googledrive');
const microsoft = suite('Microsoft Workspace', 'outlook');

// In the last row "+25" is "+2" followed by "5 apps": textContent joins neighbouring elements
// without a space.
it.each([
  [['gmail', 'googledrive'], [google], 'Google Workspace is syncing.'],
  [['gmail', 'googledrive', 'slack'], [google], '3 apps are syncing'],
  [['gmail', 'googledrive'], [google, microsoft], '2 apps are syncing'],
  [['gmail'], [], 'Gmail is syncing.'],
  [['gmail', 'slack', 'jira', 'notion', 'zoom'], [], '+25 apps are syncing'],
])('%j', async (types, suites, text) => {
  const screen = await renderInTheme(
    <ConnectionSyncBannerView
      syncingConnections={types.map(connection)}
      suites={suites}
      surface="serp"
    />,
  );
  // Anchored at the start, so an unexpected "+" number would fail the test. The plus is escaped
  // because it is a quantifier in a pattern.
  expect(screen.getByRole('status').element().textContent).toMatch(
    new RegExp(`^${text.replace('+', '\\+')} New content`),
  );
});
