import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import {
  getCurrentBrowserName,
  openBrowserExtensionStore,
  useIsBrowserExtensionInstalled,
} from '#ui/features/connectors/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';

const supportedBrowsers = ['Chrome', 'Edge', 'Firefox'];
const lookIntervalMs = 10_000;

/** Our extension for the browser that the user works with. */
export function useBrowserExtension() {
  const hasSafari = useFeatureEnabled('vesk_2024_10_09_show_safari');
  const { surface, defaultBrowser } = getEnvironmentContext() ?? {};
  const isDesktop = surface === 'desktop';
  const browser = isDesktop ? defaultBrowser : getCurrentBrowserName();
  const isAvailable = [...supportedBrowsers, ...(hasSafari ? ['Safari'] : [])].some(
    (name) => name.toLowerCase() === browser?.toLowerCase(),
  );
  const { data: isEnabledSomewhere = false } = useQuery({
    queryKey: ['browser-extension-status'],
    queryFn: async () => {
      const reports = await getp('pelloc-browser-data').getVeskExtensionStatus();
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
