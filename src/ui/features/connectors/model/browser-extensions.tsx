/*
 * Turns the cloud's extension listings into entries, and the current browser's entry into an
 * install offer. The promise and the hook share `toEntries`, but the promise checks for the
 * extension once while the hook follows its installation. The offer builds on the hook's entries.
 * The store functions work without the listings and take their addresses from the build settings.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';
import type { RouteResult } from '#api/route-table.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { cloudQuery } from '#ui/page/queries/cloud-query.ts';
import type { BrowserExtensionEntry, BrowserName } from './browser-extension-entry.ts';
import type { LoadedList } from './connection-states.ts';
import {
  browsers,
  getCurrentBrowser,
  getCurrentBrowserName,
  isBrowserName,
} from './current-browser.ts';
import {
  isBrowserExtensionInstalled,
  useIsBrowserExtensionInstalled,
} from './extension-signals.ts';

type Listings = RouteResult<'jvqeGetSupportedBrowserListings'>;

/** Our extension for each browser that there is one for. The maker's own people get theirs elsewhere. */
export async function getBrowserExtensionConnectors(
  internal = false,
): Promise<BrowserExtensionEntry[]> {
  const listings = await getp('hvk-api').callApiV2('jvqeGetSupportedBrowserListings', {});
  return toEntries(listings, internal, isBrowserExtensionInstalled());
}

/** The same for components. */
export function useBrowserExtensionEntries(): LoadedList<BrowserExtensionEntry> {
  const { data: listings, isPending } = useQuery(cloudQuery('jvqeGetSupportedBrowserListings', {}));
  const isInstalled = useIsBrowserExtensionInstalled();
  // The result stays the same object until an input changes, so effects and memos that depend on
  // it or its `data` don't run on every render.
  return useMemo(
    () => ({
      data: listings ? toEntries(listings, false, isInstalled) : [],
      // Without an answer there are none: the apps can be shown all the same.
      loaded: !isPending,
      loading: isPending,
    }),
    [listings, isPending, isInstalled],
  );
}

export interface BrowserExtensionOffer
  extends Pick<BrowserExtensionEntry, 'label' | 'icon' | 'iconLarge' | 'installUrl'> {
  /**
   * The plain name, such as "Chrome", where `label` is "Chrome Extension".
   */
  browserName: string;
}

/** Offers the extension to whoever uses a browser that takes it at once, until it is there. */
export function useBrowserExtensionInstallOffer(enabled: boolean): {
  extensionInfo: BrowserExtensionOffer | undefined;
  /**
   * True until the offer is decided or the extension is found. A failed query also leads to a
   * decision: the list is then empty and there is no offer.
   */
  isLoading: boolean;
} {
  const { data, loaded } = useBrowserExtensionEntries();
  const isInstalled = useIsBrowserExtensionInstalled();
  /** Decided once; null: no offer. */
  const [offer, setOffer] = useState<BrowserExtensionOffer | null>();
  // Undefined means undecided, so both a false `enabled` and a missing offer must become null, or
  // `isLoading` would never end. Since the decision stands, turning `enabled` on after the
  // listings have loaded brings no offer.
  useEffect(() => {
    if (loaded && offer === undefined) setOffer((enabled && createOffer(data)) || null);
  }, [loaded, offer, enabled, data]);
  // The installation is weighed at each render and not stored in the offer, so a decided offer
  // disappears once the extension is there.
  return {
    extensionInfo: isInstalled ? undefined : (offer ?? undefined),
    isLoading: offer === undefined && !isInstalled,
  };
}

/** Where the extension is found. */
export function getBrowserStoreUrl(browser: string = getCurrentBrowser()): string {
  const { chromeStoreUrl, edgeStoreUrl, firefoxStoreUrl, safariStoreUrl } = buildSettings;
  const urls: Record<BrowserName, string> = {
    chrome: chromeStoreUrl,
    edge: edgeStoreUrl,
    firefox: firefoxStoreUrl,
    safari: safariStoreUrl,
  };
  // Names outside the four known browsers get the address for Chrome.
  return urls[isBrowserName(browser) ? browser : 'chrome'];
}

export function openBrowserExtensionStore(): void {
  // On the desktop surface this is the browser in which links open, not the one showing the page.
  // The surface must therefore be tested first: with Firefox as the default browser, the
  // `location.assign` branch would otherwise navigate our own window.
  const browser = getCurrentBrowser();
  const url = getBrowserStoreUrl(browser);
  // Our own window must not leave the application.
  if (getEnvironmentContext()?.surface === 'desktop') openExternalUrl(url);
  else if (browser === 'firefox') location.assign(url);
  // The system's own shop opens.
  else if (browser === 'safari') location.assign(url.replace(/^https:\/\//i, 'itms-apps://'));
  else openExternalUrl(url);
}

/**
 * Entries follow the key order of the listings. A listing that lacks the wanted address still
 * gives an entry, with an empty `installUrl`.
 */
function toEntries(
  listings: Listings,
  internal: boolean,
  isInstalled: boolean,
): BrowserExtensionEntry[] {
  const current = getCurrentBrowser();
  return Object.entries(listings).flatMap(([id, listing]): BrowserExtensionEntry[] => {
    // Drops browsers listed as null and keys that have no name and logo here.
    if (!listing || !isBrowserName(id)) return [];
    const { name, logo } = browsers[id];
    return [
      {
        id,
        label: `${name} Extension`,
        icon: logo({ size: 24 }),
        iconMedium: logo({ size: 40 }),
        iconLarge: logo({ size: 64 }),
        description: t('connectors_settings_browser_description'),
        connected: isInstalled && id === current,
        authenticated: true,
        isWebExtension: true,
        installUrl: (internal ? listing.internal_url : listing.external_url) ?? '',
      },
    ];
  });
}

function createOffer(entries: readonly BrowserExtensionEntry[]): BrowserExtensionOffer | undefined {
  const browser = getCurrentBrowser();
  const entry = entries.find(({ id }) => id === browser);
  // Firefox and Safari have entries but get no offer. Browsers that `getCurrentBrowser` doesn't
  // recognise count as Chrome, so they can get one.
  if (!entry || entry.connected || !['chrome', 'edge'].includes(browser)) return undefined;
  const { label, icon, iconLarge, installUrl } = entry;
  return { label, icon, iconLarge, installUrl, browserName: getCurrentBrowserName() };
}
