/*
 * Tells whether the extension exists for the user's browser and whether it is enabled, and opens
 * its store. On desktop the default browser is looked up and the extension's status is polled
 * through a service; elsewhere the current browser counts and both queries stay off. The browser
 * and the flags decide availability, which in turn decides whether polling runs at all.
 */
import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import {
  findDefaultBrowser,
  getCurrentBrowserName,
  openBrowserExtensionStore,
  useIsBrowserExtensionInstalled,
} from '#ui/features/connectors/entry.ts';
import { useFeatureFlagsLoaded } from '#ui/page/flags/flag-store.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';

const supportedBrowsers = ['Chrome', 'Edge', 'Firefox'];
/**
 * Polling lets the step notice an extension that the user enables in the browser while the
 * checklist is open.
 */
const lookIntervalMs = 10_000;

/** Our extension for the browser that the user works with. */
export function useBrowserExtension() {
  const hasSafari = useFeatureEnabled('vesk_2024_10_09_show_safari');
  const areFlagsLoaded = useFeatureFlagsLoaded();
  const { surface, defaultBrowser: known } = getEnvironmentContext() ?? {};
  const isDesktop = surface === 'desktop';
  const { data: defaultBrowser } = useQuery({
    queryKey: ['default-browser'],
    // TanStack Query takes undefined for a failed fetch. A string in its place also marks the
    // search as finished, whereas an undefined browser counts as available below.
    queryFn: async () => (await findDefaultBrowser()) ?? '',
    enabled: isDesktop,
    initialData: known,
    staleTime: Number.POSITIVE_INFINITY,
    networkMode: 'always',
  });
  // A default browser known from the environment is the query's initial data, and with endless
  // stale time it is not looked up again.
  const browser = isDesktop ? defaultBrowser : getCurrentBrowserName();
  const browsers = [...supportedBrowsers, ...(hasSafari ? ['Safari'] : [])];
  // Until that is known it counts as available: a step that is ticked for want of it stays so.
  const isAvailable =
    browser === undefined ||
    !areFlagsLoaded ||
    browsers.some((name) => name.toLowerCase() === browser.toLowerCase());
  const { data: isEnabledSomewhere = false } = useQuery({
    queryKey: ['browser-extension-status'],
    queryFn: async () => {
      const reports = await getp('pelloc-browser-data').getVeskExtensionStatus();
      // One enabled report is enough, whichever browser it comes from.
      return reports.some(({ isEnabled }) => isEnabled);
    },
    enabled: isDesktop && isAvailable,
    refetchInterval: lookIntervalMs,
  });
  const isInstalledHere = useIsBrowserExtensionInstalled();
  return {
    extensionAvailableForBrowser: isAvailable,
    isEnabled: isEnabledSomewhere || isInstalledHere,
    openExtensionUrl: openBrowserExtensionStore,
  };
}
