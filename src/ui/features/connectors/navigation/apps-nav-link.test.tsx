/*
 * Renders the navigation link over provided services and follows its text through three states:
 * nothing connected, a first sync under way, and a connection that needs the user. The hint is
 * closed first, and its key must be stored.
 */
import { getDefaultStore } from 'jotai';
import { Blocks } from 'lucide-react';
import { MemoryRouter } from 'react-router';
import { Subject } from 'rxjs';
import { expect, test } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { nuxIntroStateAtom } from '#ui/page/onboarding/tour-state.ts';
import { connection, provideConnectors } from '../testing/provide-connectors.ts';
import { AppsNavLink } from './apps-nav-link.tsx';

// The hint stays shut unless the intro is idle.
getDefaultStore().set(nuxIntroStateAtom, 'idle');
const { cloud, others } = provideConnectors();
const marks: unknown[] = [];
// Starts with nothing dismissed and never sends a change; what is set is noted in `marks`.
others.provide('onboarding', {
  getAll: async () => ({}) as never,
  onboardingValuesObservable: () => new Subject<never>(),
  set: async (key) => void marks.push(key),
});

const neverSynced = { sync_status: { sync_progress: { last_successful_sync_time: '' } } };

test('the apps say whether they need the user, and to new users where to connect some', async () => {
  const screen = await renderInTheme(
    <MemoryRouter>
      <ul>
        <AppsNavLink label="Apps" to="/settings/apps" navTab="apps" lineIcon={Blocks} />
      </ul>
    </MemoryRouter>,
  );
  // The text of the whole link, badge included, so a label "Apps" with the badge "!" reads
  // "Apps!".
  const text = () => screen.getByTestId('NavTab-apps').element().textContent;
  await screen.getByRole('button', { name: 'Close' }).click();
  await expect.element(screen.getByText('Connect apps anytime')).not.toBeInTheDocument();
  await expect.poll(() => marks).toEqual(['dismissedAppsSyncingTooltip']);
  await expect.poll(text).toBe('Apps');

  cloud.connections = [connection('jira', 'a', neverSynced)];
  cloud.tell();
  await expect.poll(text).toBe('Apps syncing');
  // The first sync of 'jira' goes on, yet the label is no longer "Apps syncing": a connection that
  // needs the user comes first.
  cloud.connections = [
    ...cloud.connections,
    connection('slack', 'b', { connection_status: { '.tag': 'reauth' } }),
  ];
  cloud.tell();
  await expect.poll(text).toBe('Apps!');
});
