/*
 * Starts the desktop services with no display and with bus addresses that lead nowhere, then goes
 * through them one by one. Services that need the missing parts must give a plain refusal or a
 * default, while secrets and process metrics must still work.
 */
import { expect, test, vi } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { createDesktopServices } from './desktop-services.ts';

test('a machine without display and session bus says what it lacks, and does the rest', async () => {
  await using folder = await temporaryFolder();
  // No socket exists at this path in the fresh folder, so connecting fails here even on a machine
  // that has both buses.
  vi.stubEnv('DBUS_SESSION_BUS_ADDRESS', `unix:path=${folder.path}/none`);
  vi.stubEnv('DBUS_SYSTEM_BUS_ADDRESS', `unix:path=${folder.path}/none`);
  const services = await createDesktopServices({
    name: 'Vesk',
    version: '1.0.0',
    desktopId: 'vesk',
    userDataPath: folder.path,
    resourcesPath: folder.path,
    startCommand: ['vesk'],
    arguments: [],
    quit: () => undefined,
    dialogTexts: () => Promise.reject(new Error('There are no dialogs')),
    browserProcesses: async () => [{ pid: process.pid, type: 'Browser' }],
    tracePages: async () => async () => [],
  });
  const { secrets, diagnostics, dialogs } = services;
  services.tray.show({ icon: { path: 'icon.png' }, tooltip: 'Vesk', menu: [] });
  expect(services.tray.isAvailable).toBe(false);
  expect(services.theme.isDark).toBe(false);
  expect(await services.shortcuts.register('Alt+Space', () => undefined)).toBe('not available');
  await expect(services.clipboard.write({ text: 'x' })).rejects.toThrow('no clipboard');
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  // Nobody can be asked, so the text goes to the console and the answer is index 1, the last of
  // the two buttons, rather than the "Yes" at 0.
  expect(await dialogs.messageBox({ message: 'Sure?', buttons: ['Yes', 'No'] })).toEqual({
    response: 1,
  });
  expect(warn).toHaveBeenCalledWith('Sure?');
  expect(await dialogs.saveFile({})).toBeUndefined();

  expect(await secrets.decrypt(await secrets.encrypt('text'))).toBe('text');
  expect(await diagnostics.processMetrics()).toMatchObject([
    { pid: process.pid, type: 'Main', cpuPercent: 0, memoryKb: expect.any(Number) },
    { pid: process.pid, type: 'Browser' },
  ]);
  const [main] = await diagnostics.processMetrics();
  // A Node process takes tens of thousands of kilobytes, so a value in megabytes by mistake would
  // fail here.
  expect(main?.memoryKb).toBeGreaterThan(1000);
  await services.close();
  vi.unstubAllEnvs();
  warn.mockRestore();
});
