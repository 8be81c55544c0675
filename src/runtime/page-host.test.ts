/*
 * Checks the questions about who shows a page by putting invented `window` and `chrome` globals in
 * place. Both tests also ask before they stub anything, and expect no for an answer.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  isBrowserExtensionPage,
  isEmbeddedIframe,
  isInIframe,
  isInsideDesktopAppShell,
  isOstrelHost,
} from './page-host.ts';

afterEach(() => {
  vi.unstubAllGlobals();
});

/**
 * The page is its own `top`, as in a window without a frame, unless the properties bring another:
 * they are assigned last and win.
 */
function openPage(pathname: string, properties?: { top?: unknown; __TEST_FORCE_IFRAME__?: true }) {
  const page = { location: { pathname } };
  vi.stubGlobal('window', Object.assign(page, { top: page }, properties));
}

test('only pages for embedding inside another page count as embedded', () => {
  expect(isEmbeddedIframe('/embed/chat')).toBe(false);
  openPage('/embed/chat');
  expect(isEmbeddedIframe()).toBe(false);
  // The capital letter shows that the path is compared in lower case.
  openPage('/Embed/chat', { top: {} });
  expect(isEmbeddedIframe()).toBe(true);
  openPage('/settings', { __TEST_FORCE_IFRAME__: true });
  expect([isInIframe(), isEmbeddedIframe()]).toEqual([true, false]);
});

test('the host of a page shows by what it adds to it', () => {
  const ask = () => [isInsideDesktopAppShell(), isOstrelHost(), isBrowserExtensionPage()];
  expect(ask()).toEqual([false, false, false]);
  vi.stubGlobal('window', { __havlundDesktopAppShell: {} });
  vi.stubGlobal('chrome', { runtime: {} });
  expect(ask()).toEqual([true, false, false]);
  // The property counts by being there, even when its value is undefined.
  vi.stubGlobal('window', { ostrelInitializationComplete: undefined });
  vi.stubGlobal('chrome', { runtime: { getURL: () => '' } });
  expect(ask()).toEqual([false, true, true]);
});
