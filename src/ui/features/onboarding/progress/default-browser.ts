import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import type { BrowserKey, BrowserProfile } from '#services/browser-data/contract.ts';

/** Others have no profiles that we can read. Chromium's stand among those of Chrome. */
const keys: Readonly<Record<string, BrowserKey>> = {
  chrome: 'chrome',
  chromium: 'chrome',
  edge: 'edge',
  firefox: 'firefox',
};

/** The browser in which links open. */
export function getDefaultBrowser(): BrowserKey | undefined {
  return keys[getEnvironmentContext()?.defaultBrowser?.toLowerCase() ?? ''];
}

/** Empty when there are none, or they can't be read. */
export async function getDefaultBrowserProfiles(): Promise<readonly BrowserProfile[]> {
  const browser = getDefaultBrowser();
  if (!browser) return [];
  const browsers = getp('pelloc-browser-data').getInstalledBrowsersAndProfiles();
  return (await browsers.catch(() => undefined))?.[browser] ?? [];
}
