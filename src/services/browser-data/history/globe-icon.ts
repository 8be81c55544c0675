import { cloudHosts } from '#api/cloud-hosts.ts';
import type { IconUrls } from '#api/search-result.ts';
import { buildSettings } from '#runtime/build-settings.ts';

/** For pages from a browser's history that belong to no application that we know. */
export function getGlobeIcon(): Required<IconUrls> {
  const folder = new URL(buildSettings.connectorIconFolder, cloudHosts().content);
  const addressOf = (file: string) => new URL(file, folder).href;
  return {
    lightUrl: addressOf('globe.svg'),
    darkUrl: addressOf('globe_dark.svg'),
    lightPngUrl: addressOf('globe.png'),
    darkPngUrl: addressOf('globe_dark.png'),
  };
}
