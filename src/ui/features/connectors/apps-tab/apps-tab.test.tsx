/*
 * Renders the whole tab against a fake cloud and checks what the user sees: the order of the rows,
 * the search, connecting and trying again. The fake cloud, the settings subject, the query client
 * and the default atom store are shared by the tests, so each test sets the connections it needs
 * before it renders. Rows are compared by the first word of their text, read again on every poll
 * because the lists change after the first paint.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { getDefaultStore } from 'jotai';
import { BehaviorSubject } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { settingsDefaults } from '#services/settings/settings-defaults.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { connectionsAtom } from '../model/connection-states.ts';
import { connection, connector, provideConnectors } from '../testing/provide-connectors.ts';
import { Tab } from './tab.tsx';

/**
 * Starts with the defaults and is told of every written entry, so a dismissed banner reaches the
 * tab as a real change of settings would.
 */
const settings = new BehaviorSubject<Partial<typeof settingsDefaults>>(settingsDefaults);
const { cloud } = provideConnectors({
  flags: ['vesk_2026_01_22_app_settings_consolidated_google_connector'],
  settings: {
    listenForSettings: () => settings as never,
    // Sends just the one changed key, which is why the subject holds a Partial.
    async setEntry(key, name, value) {
      settings.next({ [key]: { [name]: value } });
    },
  },
});

/**
 * The group id that makes Gmail and Google Drive parts of one suite.
 */
const suite = { auth_details: { group_id: 'google_suite' } };
const named = (display_name: string, more = {}) => ({ branding: { display_name }, ...more });
const expired = { connection_status: { '.tag': 'expired' } };

// Puts the connectors back before each test. The connections are left to the tests.
beforeEach(() => {
  cloud.connectors = [
    connector('zendesk', 'Zendesk'),
    connector('jira', 'Jira'),
    connector('asana', 'Asana'),
    connector('gmail', 'Gmail', suite),
    connector('googledrive', 'Google Drive', suite),
  ];
  cloud.callApiV2.mockResolvedValue({ firefox: { external_url: 'https://shop.example' } });
});

/**
 * Set cloud.connections before calling this. It returns once a first list is visible, though rows
 * may still come in after that.
 */
async function openTab() {
  const screen = await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <Tab />
    </QueryClientProvider>,
  );
  await expect.element(screen.getByRole('list').first()).toBeVisible();
  // The texts of a row run together, so the next capital letter or a space ends the match: 'Google
  // Drive' gives 'Google', and so would 'Google Workspace'.
  const names = () =>
    screen
      .getByRole('listitem')
      .elements()
      .map((row) => /^[A-Z][a-z]+/.exec(row.textContent ?? '')?.[0]);
  return { screen, names };
}

test('what needs its owner comes first, until they don’t want to hear of it', async () => {
  // Jira has two needs at once. The expired sign-in decides what the banner says, and the
  // available upgrade is what allows it to be closed.
  cloud.connections = [
    connection('asana', 'a', named('Asana')),
    connection('jira', 'j', named('Jira', { ...expired, upgrade_available: true })),
  ];
  const { screen, names } = await openTab();
  const all = ['Jira', 'Asana', 'Gmail', 'Google', 'Zendesk', 'Firefox'];
  await expect.poll(names).toEqual(all);
  await expect.element(screen.getByText('Your Jira connection had some issues.')).toBeVisible();
  expect(screen.getByRole('button', { name: 'Reconnect' }).elements()).toHaveLength(1);
  await screen.getByRole('button', { name: 'Close' }).click();
  // Without its banner Jira falls back behind Asana among the connected apps; the four that follow
  // keep their places.
  await expect.poll(names).toEqual(['Asana', 'Jira', ...all.slice(2)]);

  await screen.getByText('My apps').click();
  await expect.poll(names).toEqual(['Asana', 'Jira']);
});

test('apps are found by what is in them; a suite is offered while none of it is connected', async () => {
  cloud.connections = [];
  const { screen, names } = await openTab();
  await expect.element(screen.getByText('Google Workspace')).toBeVisible();
  const search = screen.getByRole('searchbox');
  // Misspelt on purpose, and in none of the names: the match has to be a loose one on what the app
  // is about.
  await search.fill('tickts');
  await expect.poll(names).toEqual(['Zendesk']);
  const told = () => cloud.events.filter(({ object }) => object === 'apps_settings');
  await expect.poll(told).toMatchObject([{ properties: { queryString: 'tickts' } }]);
  await search.fill('Gm');
  await expect.poll(names).toEqual(['Google', 'Gmail']);
  await search.fill('fax machine');
  await screen.getByRole('button', { name: 'Clear all filters' }).click();
  await expect.element(search).toHaveValue('');
  // Five connectors and Firefox. The card of the suite is a div, so it is not counted as a list
  // item.
  await expect.poll(() => names().length).toBe(6);

  // One connected member is enough to take the card of the suite away.
  cloud.connections = [connection('gmail')];
  cloud.tell();
  await expect.element(screen.getByTestId('connector-card')).not.toBeInTheDocument();
});

test('a row is pressed anywhere to connect its app, and does nothing once that is connected', async () => {
  cloud.connections = [connection('asana', 'a', named('Asana'))];
  const { screen } = await openTab();
  // This press must open nothing, so that the dialog found below is the one for Zendesk.
  await screen.getByText('Asana').click();
  await screen.getByText('Zendesk').click();
  const title = screen.getByRole('dialog').getByRole('heading', { name: 'Connect Zendesk' });
  await expect.element(title).toBeVisible();
});

test('apps that can’t be had are asked for again when the user wants it', async () => {
  cloud.connections = [connection('asana', 'a', named('Asana'))];
  // The store outlives a test. Without this reset the connections loaded earlier would count as
  // loaded, and the failure would not be shown.
  getDefaultStore().set(connectionsAtom, { data: [], loaded: false, loading: false });
  cloud.isAway = true;
  // openTab can't be used here, as it waits for a list and the app lists are rendered only after
  // loading.
  const screen = await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <Tab />
    </QueryClientProvider>,
  );
  const retry = screen.getByRole('button', { name: 'Try again' });
  await expect.element(retry).toBeVisible();
  cloud.isAway = false;
  await retry.click();
  await expect.element(screen.getByText('Asana')).toBeVisible();
  await expect.element(retry).not.toBeInTheDocument();
});
