/*
 * Checks through the call log which colours windows are given, and that a missing title bar
 * doesn't stop the background.
 */
import { expect, test } from 'vitest';
import { FakeHost, FakeWindow } from './testing/fake-host.ts';
import { ThemeManager } from './theme-manager.ts';

test('windows have the colours of the theme, also those without a title bar', () => {
  const fake = new FakeHost('win32');
  // Theme 2 follows the desktop, hence the dark colours at first.
  fake.isDesktopDark = true;
  const { host } = fake;
  const theme = new ThemeManager(host, 2);
  const main = new FakeWindow(fake, {});
  theme.applyThemeToWindow(main);
  // The overlay throws here and is swallowed, so just the background is logged.
  theme.applyThemeToWindow(new FakeWindow(fake, { frame: false }));
  theme.setTheme(0);
  theme.applyThemeToWindow(main);
  expect(fake.calls).toEqual([
    'main: setTitleBarOverlay #242321 #f7f5f2',
    'main: setBackgroundColor #242321',
    'launcher: setBackgroundColor #242321',
    'main: setTitleBarOverlay #F5F7F2 #1e1919',
    'main: setBackgroundColor #f5f7f2',
  ]);
  expect(host.theme.source).toBe('light');
});
