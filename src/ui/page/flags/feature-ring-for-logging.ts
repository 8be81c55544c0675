/*
 * Finds the id of the user's ring for log events and keeps it for the life of the page. The cached
 * ring is asked for first; the settings are asked only when there is none, and there an override
 * goes before the default.
 */
import { getp } from '#mesh/services.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('feature-rings');
let known: string | undefined;

const lookUp = dedupeConcurrentCalls(async (): Promise<string | undefined> => {
  const rings = getp('feature-ring-settings');
  // Stands outside the try: a failure here reaches the caller instead of passing for a signed-out
  // user.
  const cached = await rings.getFeatureRingFromCacheForLogging();
  if (cached) return cached;
  try {
    const settings = await rings.getFeatureRingSettings(false);
    return (settings.override ?? settings.default).id;
  } catch {
    log.debug('getFeatureRingFromCacheForLogging called in logged-out state (ok to ignore)');
    return undefined;
  }
});

/** The user's ring, once one was found; undefined while nobody is signed in. */
export async function getFeatureRingFromCacheForLogging(): Promise<string | undefined> {
  // Only a found id is kept. After undefined the next call looks again.
  known ??= await lookUp();
  return known;
}
