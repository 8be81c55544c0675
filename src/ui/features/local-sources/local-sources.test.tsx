import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { type ComponentType, createElement } from 'react';
import { BehaviorSubject, map } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { InstalledBrowsers } from '#services/browser-data/contract.ts';
import type { AddFolderResult } from '#services/local-file-settings/contract.ts';
import type { Settings } from '#services/settings/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClientDefaults } from '#ui/page/queries/query-client-options.ts';
import { Tab as BrowserDataTab } from './browser-data-tab.tsx';
import { Tab as LocalAppsTab } from './local-apps-tab.tsx';
import { Tab as LocalFilesTab } from './local-files-tab.tsx';

const patience = { timeout: 20_000 };
const settings$ = new BehaviorSubject<Partial<Settings>>({});
const main = startTestProcess();
main.provide('settings', {
  listenForSettings: ((keys: string[]) =>
    settings$.pipe(
      map((all) => ({ ...Object.fromEntries(keys.map((k) => [k, null])), ...all })),
    )) as never,
});
const calls = vi.fn(async (..._call: unknown[]): Promise<unknown> => true);
const call =
  (name: string) =>
  (...args: unknown[]) =>
    calls(name, ...args) as never;
const getBrowsers = vi.fn(async (): Promise<InstalledBrowsers> => ({}));
main.provide('local-file-settings', {
  getSystemFolderPaths: async () => ({ d: '/home/zoe/Dokumente' }),
  toggleLocalFilesEnabled: call('toggleLocalFilesEnabled'),
  toggleSystemDirEnabled: call('toggleSystemDirEnabled'),
  removeCustomFolder: call('removeCustomFolder'),
  openFolderPicker: call('openFolderPicker'),
});
main.provide('pelloc-browser-data', {
  getInstalledBrowsersAndProfiles: getBrowsers,
  chooseProfile: call('chooseProfile'),
  chooseChatSource: call('chooseChatSource'),
});

beforeEach(() => {
  calls.mockClear();
  getBrowsers.mockClear();
});

const open = (...tabs: ComponentType[]) => openIn(new QueryClient(), ...tabs);

function openIn(client: QueryClient, ...tabs: ComponentType[]) {
  return renderInTheme(
    <QueryClientProvider client={client}>
      {tabs.map((Tab, place) => createElement(Tab, { key: place }))}
    </QueryClientProvider>,
  );
}

const documents = { id: 'd', path: '~/Documents', displayName: 'Documents', enabled: false };
const downloads = { id: 'l', path: '~/Downloads', displayName: 'Downloads', enabled: false };
const projects = { id: 'p', path: '/srv/projects', displayName: 'projects', enabled: true };

test('files: the folders that there are wait for the one switch, and say where they are', async () => {
  const localFiles = {
    enabled: false,
    systemDirectories: [documents, downloads],
    customDirectories: [projects],
  };
  settings$.next({ localFiles });
  await open(LocalFilesTab);
  const folder = page.getByRole('checkbox', { name: /Documents/ });
  await expect.element(folder).toBeDisabled();
  await expect.element(page.getByText('/home/zoe/Dokumente')).toBeVisible();
  await expect.element(page.getByText('Downloads')).not.toBeInTheDocument();
  await expect.element(page.getByRole('button', { name: 'Add folder' })).toBeDisabled();
  await userEvent.tab();
  await userEvent.keyboard(' ');
  expect(calls).toHaveBeenLastCalledWith('toggleLocalFilesEnabled', true);

  settings$.next({ localFiles: { ...localFiles, enabled: true } });
  await expect.element(folder).toBeEnabled();
  calls.mockResolvedValueOnce(false);
  await folder.click();
  expect(calls).toHaveBeenLastCalledWith('toggleSystemDirEnabled', 'd', true);
  await expect.element(page.getByText(/access ‘Documents’ denied/)).toBeVisible();
  await page.getByRole('button', { name: 'Remove projects' }).click();
  expect(calls).toHaveBeenLastCalledWith('removeCustomFolder', 'p');
  await expect.element(page.getByRole('button', { name: 'Add folder' })).toHaveFocus();

  const covered: AddFolderResult = {
    status: 'covered_by_system_folder',
    folderName: 'Plans',
    parentName: 'Documents',
  };
  calls.mockResolvedValueOnce(covered);
  await page.getByRole('button', { name: 'Add folder' }).click();
  await expect.element(page.getByText(/‘Plans’ is already included.*‘Documents’/)).toBeVisible();

  vi.stubGlobal('IS_WITHOUT_DISPLAY', true);
  await page.getByRole('button', { name: 'Add folder' }).click();
  await expect.element(page.getByText(/machine without a display/)).toBeVisible();
  vi.unstubAllGlobals();
});

test('browsers and chats: two tabs, one look at the machine', async () => {
  settings$.next({
    browserProfiles: { chrome: ['Default'] },
    wharlSlackIngestion: { desktopSlackApp: true, edge: ['Work'] },
  });
  getBrowsers.mockResolvedValue({
    firefox: [{ profileName: 'a.work', userName: '' }],
    chrome: [{ profileName: 'Default', userName: 'Zoe', userEmail: 'zoe@example.com' }],
    edge: [{ profileName: 'Work', userName: 'Zoe' }],
  });
  await open(BrowserDataTab, LocalAppsTab);
  const headings = page.getByRole('heading');
  await vi.waitFor(
    () =>
      expect(headings.elements().map(({ textContent }) => textContent)).toEqual([
        ...['Chrome', 'Edge', 'Firefox', 'Slack'],
      ]),
    patience,
  );
  const choices: [name: RegExp, checked: boolean][] = [
    [/^Zoe ?zoe@example.com$/, true],
    [/^Zoe ?Work$/, false],
    [/^a\.work ?a\.work$/, false],
    [/^Desktop app$/, true],
    [/^Chrome - zoe@example.com$/, false],
    [/^Edge - Work$/, true],
  ];
  for (const [name, checked] of choices) {
    await expect.element(page.getByRole('checkbox', { name, checked })).toBeVisible();
  }
  expect(getBrowsers).toHaveBeenCalledOnce();
  await page.getByRole('checkbox', { name: /a\.work/ }).click();
  expect(calls).toHaveBeenLastCalledWith('chooseProfile', 'firefox', 'a.work', true);
  await page.getByRole('checkbox', { name: 'Edge - Work' }).click();
  const profile = { browser: 'edge', profileName: 'Work' };
  expect(calls).toHaveBeenLastCalledWith('chooseChatSource', profile, false);
});

test('without a browser only the desktop app is left', async () => {
  getBrowsers.mockResolvedValue({});
  await open(BrowserDataTab, LocalAppsTab);
  await expect.element(page.getByText('Couldn’t find any supported browsers.')).toBeVisible();
  // Rows that are found by any name at all.
  const rows = page.getByRole('checkbox', { name: /./ });
  await expect.element(rows).toHaveAccessibleName('Desktop app');
});

test('a browser that was started since is there when the tab is opened again', async () => {
  getBrowsers.mockResolvedValue({});
  const client = new QueryClient({ defaultOptions: queryClientDefaults });
  const before = await openIn(client, BrowserDataTab);
  await expect.element(before.getByText('Couldn’t find any supported browsers.')).toBeVisible();
  await before.unmount();
  getBrowsers.mockResolvedValue({ chrome: [{ profileName: 'Default', userName: 'Zoe' }] });
  const screen = await openIn(client, BrowserDataTab);
  await expect.element(screen.getByRole('checkbox', { name: 'Zoe Default' })).toBeVisible();
});
