import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';

const key = 'installedAtMs';
const log = tagged('main/process-usage');

/** When this installation first ran, in milliseconds since the epoch. The first call decides it. */
export async function readInstallTime(store: KvNamespace): Promise<number> {
  const now = Date.now();
  try {
    const recorded = await store.get(key);
    if (typeof recorded === 'number') return recorded;
    await store.set(key, now);
  } catch (error) {
    log.warnLocal('The time of the installation is not known', error);
  }
  return now;
}

/** Metrics show whether a new installation behaves unlike an old one. */
export function installDurationBucket(elapsedMs: number): string {
  const minutes = elapsedMs / 60_000;
  if (minutes < 5) return '0-5m';
  if (minutes < 15) return '5-15m';
  return minutes < 60 ? '15-60m' : '60m+';
}
