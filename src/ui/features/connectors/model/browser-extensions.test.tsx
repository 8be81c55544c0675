/*
 * Takes one rendered install offer from "not installed" to "installed", with the cloud's listings
 * mocked, then reads the list of entries as well. The signals are added to the same page one after
 * another, each outranking the last, so the steps depend on their order.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { afterEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { provideConnectors } from '../testing/provide-connectors.ts';
import {
  getBrowserExtensionConnectors,
  useBrowserExtensionInstallOffer,
} from './browser-extensions.tsx';
import { getBrowserExtensionVersion, isBrowserExtensionInstalled } from './extension-signals.ts';

const { cloud } = provideConnectors();
const listing = (name: string) => ({
  external_url: `https://${name}.example`,
  internal_url: 'own',
});
// Safari has no listing and must therefore be missing from the entries at the end. The others keep
// the order given here.
cloud.callApiV2.mockResolvedValue({
  edge: listing('edge'),
  safari: null,
  chrome: listing('chrome'),
});
const clear = (name: string) => {
  // biome-ignore lint/suspicious/noDocumentCookie: the extension writes them like this
  document.cookie = `${name}=; max-age=0`;
};

// Cookies and the marker element belong to the document and would otherwise outlast the test.
afterEach(() => {
  clear('HavlundVeskBrowserExtensionInstalled');
  clear('VeskExtVersion');
  document.querySelector('save-to-havlund-container')?.remove();
});

test('the extension is offered until it is there, and known by what it leaves in the page', async () => {
  const { result } = await renderHook(() => useBrowserExtensionInstallOffer(true), {
    wrapper: ({ children }) => (
      <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
    ),
  });
  // The hook asks for the external address, while the call at the end passes `true` and gets
  // 'own'.
  await expect.poll(() => result.current.extensionInfo?.installUrl).toBe('https://chrome.example');
  expect([isBrowserExtensionInstalled(), getBrowserExtensionVersion()]).toEqual([false, null]);

  const marker = document.createElement('save-to-havlund-container');
  document.body.append(marker);
  // The bare marker proves the installation but carries no version yet.
  expect([isBrowserExtensionInstalled(), getBrowserExtensionVersion()]).toEqual([true, null]);
  marker.setAttribute('data-version', '5.1.0');
  expect(getBrowserExtensionVersion()).toBe('5.1.0');
  // biome-ignore lint/suspicious/noDocumentCookie: the extension writes them like this
  document.cookie = 'VeskExtVersion=5.2.0';
  expect(getBrowserExtensionVersion()).toBe('5.2.0');
  vi.stubGlobal('getExtensionVersion', () => '5.3.0');
  expect(getBrowserExtensionVersion()).toBe('5.3.0');
  vi.unstubAllGlobals();
  // The hook looks for the extension only every 2000 ms, so the offer goes some time after the
  // marker has come.
  await expect.poll(() => result.current).toEqual({ extensionInfo: undefined, isLoading: false });

  const entries = await getBrowserExtensionConnectors(true);
  // Only the entry of the browser running the test counts as connected, although the signal itself
  // names no browser.
  expect(entries.map(({ id, connected, installUrl }) => [id, connected, installUrl])).toEqual([
    ['edge', false, 'own'],
    ['chrome', true, 'own'],
  ]);
});
