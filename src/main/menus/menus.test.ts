/*
 * Checks the menus as data, without a host. The first test compares the entries that a user sees;
 * the second records a real profile of the test's own process and reads the file back. The
 * recording is state of a module, so the second test has to stop what it started.
 */
import { readFile, rm } from 'node:fs/promises';
import { expect, test } from 'vitest';
import type { HostPlatform, MenuItem } from '#host/host.ts';
import { menuActions } from './menu-actions.ts';
import { buildMenus } from './menu-template.ts';
import { isTracing, startTracing, stopTracing } from './performance-trace.ts';

const meeting: MenuItem = { label: 'Standup' };

/**
 * Starting gives a function that stops, and that one gives the events, one of which is looked for
 * in the file.
 */
const tracePages = async () => async () => [{ name: 'of a page' }];

const fileMenu = (platform: HostPlatform, forceShowDev = false, meetings?: MenuItem[]) => {
  const surroundings = {
    platform,
    isDevelopmentBuild: false,
    canCheckForUpdates: false,
    actions: menuActions,
    tracePages,
  };
  const options = { forceShowDev, ...(meetings && { meetingMenuItems: meetings }) };
  return buildMenus(surroundings, options)[0]?.submenu ?? [];
};
/**
 * A separator has no label and appears as its type.
 */
const labels = (items: readonly MenuItem[]) =>
  items.filter((item) => item.visible !== false).map((item) => item.label ?? item.type);

test('the first menu serves the tray as well, with meetings in front', () => {
  expect(labels(fileMenu('linux'))).toEqual([
    'Quick search',
    'Open desktop app',
    'New chat',
    'Close desktop app',
    'Settings',
    'Export log files',
    'Restart Vesk',
    'Quit Vesk',
  ]);
  expect(labels(fileMenu('linux', false, [meeting])).slice(0, 3)).toEqual([
    'Standup',
    'separator',
    'Quick search',
  ]);
  expect(labels(fileMenu('darwin'))).toContain('Check for updates');
});

test('developers find theirs, and the entry for traces follows what is recorded', async () => {
  // A function, because labels are fixed during building: each call builds the menu anew.
  const developer = () =>
    fileMenu('linux', true).find((item) => item.label === 'Developer')?.submenu ?? [];
  expect(labels(developer())).toContain('Tracing: Start Recording');
  await startTracing(tracePages);
  expect(labels(developer())).toContain('Tracing: Stop Recording');
  const path = (await stopTracing()) ?? '';
  const { traceEvents } = JSON.parse(await readFile(path, 'utf8'));
  await rm(path);
  const names = traceEvents.map(({ name }: { name: string }) => name);
  // Other events, such as the one that names the process, may be there too.
  expect(names).toEqual(expect.arrayContaining(['ProfileChunk', 'of a page']));
  expect(isTracing()).toBe(false);
});
