/*
 * Runs the onboarding app steps and their parts in a real browser page against faked services. The
 * fakes are provided once for the whole module and are shared by the tests, so what a test changes
 * in them carries over to those after it. Connections are read from a variable at each call, and
 * the user metadata comes from a mock that single cases override. Each test renders through one
 * helper and then acts by role and visible name, as a user would.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { ConnectionRecord, ConnectorRecord } from '#api/records/connection.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { settingsDefaults } from '#services/settings/settings-defaults.ts';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { OnboardingAppStandaloneStep } from './onboarding-app-standalone-step.tsx';
import { OnboardingConnectionRow } from './onboarding-connection-row.tsx';
import { OnboardingConnectorsStep } from './onboarding-connectors-step.tsx';
import { useHasUsedDesktopApp } from './use-has-used-desktop-app.ts';
import { WebDesktopUpsell } from './web-desktop-upsell.tsx';

const app = (type: string, display_name: string): ConnectorRecord => ({
  id_attrs: { id: type, type, platform: { '.tag': 'duarc' } },
  branding: { display_name },
});
/**
 * Neither Slack nor Zendesk stands at the front here, so finding them first in the step proves the
 * sorting. Gmail stands for the apps of a suite.
 */
const connectors = [
  ...[app('jira', 'Jira'), app('figma', 'Figma'), app('trello', 'Trello'), app('gmail', 'Gmail')],
  ...[app('zendesk', 'Zendesk'), app('slack', 'Slack'), app('box', 'Box')],
];
/**
 * The one connection at the start belongs to a suite, which matters for the standalone step: it
 * must not unlock Continue there.
 */
const connected: ConnectionRecord = {
  id_attributes: { id: 'g', connector: { id: 'gmail', type: 'gmail' } },
  connection_status: { '.tag': 'connected' },
  branding: { display_name: 'Gmail' },
};
/**
 * Reassigned by a test. The fakes below return whatever it holds when they are called, so it has
 * to be set before rendering.
 */
let connections: ConnectionRecord[] = [connected];

const main = startTestProcess();
main.provide('settings', { listenForSettings: () => of(settingsDefaults) as never });
main.provide('onboarding-surveys', { getOnboardingSurveyResponse: async () => [] });
/**
 * Answers with an empty record unless a test overrides it, which means no desktop times are known.
 */
const getUserMetadata = vi.fn(async (): Promise<Record<string, string>> => ({}));
main.provide('user-metadata', { getUserMetadata });
main.provide('hvk-api', { callApiV2: (async () => ({})) as never });
// The stream of connections never emits, so the lists reach the interface only through the calls
// that return them.
main.provide('vesk-connectors', {
  getConnections: async () => connections,
  refreshConnectionsList: async () => connections,
  listConnectors: async () => connectors,
  getCachedOrListConnectors: async () => connectors,
  listenForConnections: () => NEVER,
});

const place = { number: 3, total: 5, isLast: false };
/**
 * A new query client for each rendering keeps query results of one test out of the next. The modal
 * host is needed because the steps open their dialogs through a global call, not in their own
 * markup.
 */
const open = (step: ReactNode) =>
  renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      {step}
      <ModalHost />
    </QueryClientProvider>,
  );
// Rows go on with what is in the app.
const button = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) });

test('well-known apps come first, and those of a suite don’t count as others', async () => {
  await open(<OnboardingAppStandaloneStep place={place} onNext={() => {}} />);
  await expect.element(button('Slack')).toBeVisible();
  // Rows that aren't connected are unpressed toggle buttons, which leaves out buttons without a
  // pressed state, such as Continue.
  const names = page.getByRole('button', { pressed: false }).elements();
  expect(names.slice(0, 2).map((it) => it.querySelector('b')?.textContent)).toEqual([
    ...['Slack', 'Zendesk'],
  ]);
  // Gmail is connected, but as part of a suite it doesn't satisfy this step.
  await expect.element(button('Continue')).toBeDisabled();
  await button('Show more').click();
  await expect.element(button('Show less')).toBeVisible();
});

test('a connected app offers to be removed where the user is, unless a team looks after it', async () => {
  const onDisconnect = vi.fn();
  const row = { icon: null, isConnected: true, onConnect: () => {}, onDisconnect };
  await open(
    <>
      <OnboardingConnectionRow
        {...row}
        type="slack"
        name="Slack"
        description="Messages"
        canDisconnect
      />
      <OnboardingConnectionRow {...row} type="havlund" name="Havlund" description="Files" />
    </>,
  );
  // Hovering comes before the click, as the offer to remove the app is expected in the row only
  // while the pointer is on it.
  await button('Slack').hover();
  await expect.element(button('Slack')).toMatchTextContent(/Remove/);
  await button('Slack').click();
  expect(onDisconnect).toHaveBeenCalledOnce();
  // By keyboard: the first row's tooltip may lie over the second row.
  await userEvent.keyboard('{Tab}');
  await expect.element(page.getByText(/connected by default/)).toBeVisible();
});

test('without any app it is asked whether to go on', async () => {
  // Emptied before rendering, and not put back, so later tests start without connections too.
  connections = [];
  const onNext = vi.fn();
  await open(<OnboardingConnectorsStep place={place} onNext={onNext} />);
  await expect.element(page.getByRole('region', { name: 'Suggested' })).toMatchTextContent(/Gmail/);
  await button('More apps').click();
  // The search also finds text inside a name: "end" fits Zendesk but not Slack.
  await page.getByRole('searchbox', { name: 'Search apps' }).fill('end');
  const dialog = page.getByRole('dialog');
  await expect.element(dialog.getByRole('button', { name: /^Zendesk/ })).toBeVisible();
  await expect.element(dialog.getByRole('button', { name: /^Slack/ })).not.toBeInTheDocument();
  // The search box still has the focus, so this makes the text "endx", which fits no app.
  await userEvent.keyboard('x');
  await expect.element(page.getByText('We didn’t find any apps')).toBeVisible();
  await dialog.getByRole('button', { name: 'Close' }).click();
  // Pressed while the dialog's button isn't there yet, because the pattern for "Continue" would
  // also fit "Continue with limited AI".
  await button('Continue').click();
  // The first press only asks; going on takes the second button, and then happens exactly once.
  expect(onNext).not.toHaveBeenCalled();
  await button('Continue with limited AI').click();
  expect(onNext).toHaveBeenCalledOnce();
});

test('on the web the desktop application is offered', async () => {
  const [onDownloadDesktop, onKeepGoingOnWeb] = [vi.fn(), vi.fn()];
  await open(
    <WebDesktopUpsell onDownloadDesktop={onDownloadDesktop} onKeepGoingOnWeb={onKeepGoingOnWeb} />,
  );
  await button('Download the app').click();
  await button('Keep going on the web').click();
  expect(onDownloadDesktop).toHaveBeenCalledOnce();
  expect(onKeepGoingOnWeb).toHaveBeenCalledOnce();
});

// Either of the two times is enough, and one wrapped in quotation marks counts as well. An empty
// text, a zero and a failed request all mean that the application hasn't been used.
test.each([
  [{ VESK_DESKTOP_FIRST_INSTALLED_UTC_MS: '"1790000000000"' }, true],
  [{ VESK_DESKTOP_FIRST_LOGIN_UTC_MS: '1790000000000' }, true],
  [{ VESK_DESKTOP_FIRST_INSTALLED_UTC_MS: '', VESK_DESKTOP_FIRST_LOGIN_UTC_MS: '0' }, false],
  [new Error('away'), false],
])('who has these times %o has used the desktop application: %s', async (times, isUsed) => {
  // Applies to the next call only; any further one gets the empty record again. Throwing inside
  // the async function gives a rejected promise, like a failed request.
  getUserMetadata.mockImplementationOnce(async () => {
    if (times instanceof Error) throw times;
    return times;
  });
  await open(<Answer />);
  await expect.element(page.getByText(`Used: ${isUsed}`)).toBeVisible();
});

/**
 * Shows nothing while loading, so a "Used: false" on the page is a final answer and not the state
 * before the metadata arrived.
 */
function Answer() {
  const { hasUsedDesktopApp, isLoading } = useHasUsedDesktopApp();
  return isLoading ? null : `Used: ${hasUsedDesktopApp}`;
}
