/*
 * Checks that when no frame can be opened, `createPanel` rejects with the browser's own error and
 * the panel drops out of the bookkeeping.
 */
import { expect, test } from 'vitest';
import { AppWindows } from './app-windows.ts';

test('a panel whose page doesn’t load leaves no window behind', async () => {
  const noBrowser = () => Promise.reject(new Error('The browser has ended'));
  const windows = new AppWindows({
    openFrame: noBrowser,
    origin: 'http://pages',
    hostOrigin: 'http://host',
    scaleFactor: 1,
    browser: noBrowser,
    colorScheme: () => 'light',
    workArea: () => ({ x: 0, y: 0, width: 800, height: 600 }),
  });
  const panel = {
    title: 'Menu',
    kind: 'menu' as const,
    body: '<p>Copy</p>',
    css: '',
    script() {},
    bounds: { x: 0, y: 0, width: 200, height: 200 },
  };
  await expect(windows.createPanel(panel)).rejects.toThrow('The browser has ended');
  // Ids count up from 1, so this path would be the failed panel's page.
  expect(windows.hostPage('panel/1')).toBeUndefined();
});
