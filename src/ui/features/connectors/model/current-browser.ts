import { get_browser_info } from '#analytics/events/browser-detection.ts';
import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import type { ConnectorLogo } from '#ui/icons/connector-logos/connector-logo.tsx';
import {
  ChromeLogo,
  EdgeLogo,
  FirefoxLogo,
  SafariLogo,
} from '#ui/icons/connector-logos/mark-logos.ts';
import type { BrowserName } from './browser-extension-entry.ts';

export const browsers: Readonly<Record<BrowserName, { name: string; logo: ConnectorLogo }>> = {
  chrome: { name: 'Chrome', logo: ChromeLogo },
  edge: { name: 'Edge', logo: EdgeLogo },
  firefox: { name: 'Firefox', logo: FirefoxLogo },
  safari: { name: 'Safari', logo: SafariLogo },
};

export function isBrowserName(name: string): name is BrowserName {
  return Object.hasOwn(browsers, name);
}

/** The browser that shows this page; for our own windows, the one in which links open. */
export function getCurrentBrowser(): BrowserName {
  const { surface, defaultBrowser } = getEnvironmentContext() ?? {};
  if (surface === 'desktop') return toBrowserName(defaultBrowser ?? '');
  return toBrowserName(get_browser_info().browser);
}

/** "Chrome" for browsers that we don't know: most are built on it. */
export function getBrowserDisplayName(browser: string): string {
  return browsers[isBrowserName(browser) ? browser : 'chrome'].name;
}

export function getBrowserIcon(browser: string): ConnectorLogo {
  return browsers[isBrowserName(browser) ? browser : 'chrome'].logo;
}

export const getCurrentBrowserName = (): string => getBrowserDisplayName(getCurrentBrowser());
export const getCurrentBrowserIcon = (): ConnectorLogo => getBrowserIcon(getCurrentBrowser());

function toBrowserName(token: string): BrowserName {
  if (/edg/.test(token)) return 'edge';
  if (/firefox|fxios|mozilla/.test(token)) return 'firefox';
  return /safari|webkit|ipad/.test(token) ? 'safari' : 'chrome';
}

/** The browser in which links open. A slow system tells it only after the start; undefined when it never does. */
export async function findDefaultBrowser(): Promise<string | undefined> {
  const known = getEnvironmentContext()?.defaultBrowser;
  return (
    known ??
    getp('platform-actions')
      .getBrowserName()
      .catch(() => undefined)
  );
}
