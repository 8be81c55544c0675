import { buildSettings } from '#runtime/build-settings.ts';

/** Browsers say "offline" in networks that they don't know; what has a round trip is there all the same. */
export function isOnline(): boolean {
  return navigator.onLine || roundTripMs() > 0 || isCloudOnThisMachine();
}

function roundTripMs(): number {
  const { connection } = navigator as { connection?: { rtt?: number } };
  return connection?.rtt ?? 0;
}

function isCloudOnThisMachine(): boolean {
  const host = URL.parse(buildSettings.cloudOrigin)?.hostname ?? '';
  return host === 'localhost' || host === '[::1]' || host.startsWith('127.');
}
