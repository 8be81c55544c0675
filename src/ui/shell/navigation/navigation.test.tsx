import { MemoryRouter, useLocation } from 'react-router';
import { BehaviorSubject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { buildSettings } from '#runtime/build-settings.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { provideAccounts } from '#ui/page/sign-in/testing/provide-accounts.ts';

const maya: Account = {
  account_id: 'a',
  email: 'maya@brightwater.example',
  name: { display_name: 'Maya Lindqvist' },
};
const account = new BehaviorSubject<Account>(maya);
/** What the main process was asked for, in order. */
const calls: unknown[] = [];
const main = startTestProcess();
provideAccounts(main, account as never);
main.provide('product-logging', {
  reportQepEvent: async (event) => {
    calls.push(event.properties?.veskAvatarOptionType);
    return event;
  },
});
main.provide('setting-actions', { exit: async (...args) => void calls.push(args) });
for (const name of [
  'compose',
  'conversation',
  'stacks',
  'comments2',
  'stack-refused-texts',
] as const)
  main.provide(name, { sendUnsent: async () => 0 });
main.provide('platform-actions', { openURL: async (url) => void calls.push(url) });

beforeEach(() => {
  calls.length = 0;
  account.next(maya);
  Object.assign(buildSettings, { helpUrl: '', adminConsoleUrl: '' });
});

function Place() {
  return <output>{useLocation().pathname}</output>;
}

async function openMenu() {
  const { GlobalNavAvatar } = await import('./global-nav-avatar.tsx');
  const screen = await renderInTheme(
    <MemoryRouter initialEntries={['/stacks']}>
      <div style={{ marginTop: 600 }}>
        <GlobalNavAvatar showTooltip={false} />
      </div>
      <Place />
    </MemoryRouter>,
  );
  await screen.getByRole('button', { name: 'Account Maya Lindqvist' }).click();
  await expect.element(screen.getByText('Maya L.')).toBeVisible();
  return screen;
}

const entries = () =>
  [...document.querySelectorAll('[role="menuitem"]')].map((row) => row.textContent);

test('the account menu signs out by way of the main process, after it has told so', async () => {
  const screen = await openMenu();
  expect(entries()).toEqual([
    'Maya L.maya@brightwater.example',
    'Settings',
    'Download',
    'Send feedback',
    'Log out',
  ]);
  await screen.getByRole('menuitem', { name: 'Log out' }).click();
  const exit = ['logout', 'user--avatar_button'];
  await vi.waitFor(() => expect(calls).toEqual(['log_out', exit]), 20_000);
  await expect.element(screen.getByRole('status')).toHaveTextContent('/stacks');
});

test('the application for phones is offered where it can be had', async () => {
  Object.assign(buildSettings, { mobileAppCountries: 'CA,GB' });
  const screen = await openMenu();
  // By keyboard: clicks scroll this page, and a menu that moves below the pointer closes its submenu.
  const choose = async (name: string, key: string) => {
    const row = screen.getByRole('menuitem', { name });
    await expect.element(row).toBeVisible();
    (row.element() as HTMLElement).focus({ preventScroll: true });
    await userEvent.keyboard(key);
  };
  await choose('Download', '{ArrowRight}');
  await expect.element(screen.getByRole('menuitem', { name: 'Browser extension' })).toBeVisible();
  expect(entries()).not.toContain('Mobile app');
  account.next({ ...maya, country: 'CA' });
  await choose('Mobile app', '{Enter}');
  await screen.getByRole('tab', { name: 'Android' }).click();
  await expect.element(screen.getByText('Download the Android Vesk App')).toBeVisible();
  await screen.getByRole('button', { name: 'Open App Store' }).click();
  const { androidAppUrl } = buildSettings;
  await vi.waitFor(() => expect(calls).toEqual(['download_mobile', androidAppUrl]), 20_000);
});

test('only admins are offered the admin console', async () => {
  Object.assign(buildSettings, {
    adminConsoleUrl: 'https://admin.example',
    helpUrl: 'https://help.example',
  });
  account.next({ ...maya, team: { team_user_permissions: { is_admin: true } } });
  const screen = await openMenu();
  await expect.element(screen.getByText('Admin', { exact: true })).toBeVisible();
  await screen.getByRole('menuitem', { name: 'Admin console' }).click();
  await vi.waitFor(() => expect(calls).toEqual(['https://admin.example']), 20_000);

  account.next(maya);
  await screen.getByRole('button', { name: 'Account Maya Lindqvist' }).click();
  await expect.element(screen.getByRole('menuitem', { name: 'Help Center' })).toBeVisible();
  expect(entries().join()).not.toContain('Admin');
});

test('rows lead to their pages, and a title that is blurred leads nowhere', async () => {
  const { GlobalNavLink } = await import('./global-nav-link.tsx');
  const { SubNavButton } = await import('./sub-nav-button.tsx');
  const { House } = await import('lucide-react');
  const onClick = vi.fn();
  const screen = await renderInTheme(
    <MemoryRouter initialEntries={['/stacks/a']}>
      <ul>
        <GlobalNavLink label="Stacks" to="/stacks" navTab="stacks" lineIcon={House} />
        <SubNavButton title="Plans" to="/stacks/a" />
        <SubNavButton title="Never open" to="/stacks/a" isActiveOverride={false} />
        <SubNavButton title="Secret" to="/chat" onClick={onClick} isTitleBlurred />
      </ul>
      <Place />
    </MemoryRouter>,
  );
  const open = () =>
    [...document.querySelectorAll('[aria-current="page"]')].map((row) => row.textContent);
  expect(open()).toEqual(['Plans']);
  await screen.getByRole('button', { name: 'Secret' }).click({ force: true });
  expect(onClick).not.toHaveBeenCalled();
  await screen.getByRole('button', { name: 'Stacks' }).click();
  await expect.element(screen.getByRole('status')).toHaveTextContent('/stacks');
  expect(open()).toEqual(['Stacks']);
});
