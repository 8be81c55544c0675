import { buildSettings } from '#runtime/build-settings.ts';
import { cloudHosts } from './cloud-hosts.ts';

/** Whether this is the cloud's host of preview images: only such an address may get a user's token. */
export function isPreviewAddress({ protocol, hostname, origin }: URL): boolean {
  if (origin === cloudHosts().content) return true;
  const { previewHost } = buildSettings;
  const isNamed = hostname === previewHost || hostname.endsWith(`.${previewHost}`);
  return previewHost !== '' && isNamed && protocol === 'https:';
}
