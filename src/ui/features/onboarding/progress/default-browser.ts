import { queryOptions } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import type { BrowserKey, InstalledBrowsers } from '#services/browser-data/contract.ts';
import { findDefaultBrowser } from '#ui/features/connectors/entry.ts';

/** Others have no profiles that we can read. Chromium's stand among those of Chrome. */
const keys: Readonly<Record<string, BrowserKey>> = {
  chrome: 'chrome',
  chromium: 'chrome',
  edge: 'edge',
  firefox: 'firefox',
};
/** As they are offered. */
export const browserOrder = ['chrome', 'edge', 'firefox'] as const satisfies BrowserKey[];

/** The browser in which links open. */
export function getDefaultBrowser(): BrowserKey | undefined {
  return toKey(getEnvironmentContext()?.defaultBrowser);
}

/** Whether there will be profiles to choose from when their step is due. */
export async function hasBrowserProfiles(): Promise<boolean> {
  const installed = await readInstalled();
  const hasProfiles = (browser: BrowserKey) => Boolean(installed[browser]?.length);
  // A slow system hasn't told its browser yet. It is asked again below, before anybody needs it.
  if (!getEnvironmentContext()?.defaultBrowser) return browserOrder.some(hasProfiles);
  const browser = getDefaultBrowser();
  return browser !== undefined && hasProfiles(browser);
}

/**
 * The browser whose profiles are offered: the default one, if need be asked for again. Where that has
 * none after all, another one serves, since its step has been counted.
 */
export const offeredBrowser = queryOptions({
  queryKey: ['onboardingOfferedBrowser'],
  async queryFn(): Promise<BrowserKey> {
    const [name, installed] = await Promise.all([findDefaultBrowser(), readInstalled()]);
    const browser = toKey(name);
    if (browser && installed[browser]?.length) return browser;
    return browserOrder.find((other) => installed[other]?.length) ?? browser ?? 'chrome';
  },
  // The machine knows it without a network as well.
  networkMode: 'always',
  // The browser must not change under the user's hands.
  staleTime: Number.POSITIVE_INFINITY,
});

const toKey = (name = ''): BrowserKey | undefined => keys[name.toLowerCase()];

/** Empty when there are none, or they can't be read. */
async function readInstalled(): Promise<InstalledBrowsers> {
  const browsers = getp('pelloc-browser-data').getInstalledBrowsersAndProfiles();
  return browsers.catch(() => ({}));
}
