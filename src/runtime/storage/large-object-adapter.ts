import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import type { StoreAdapter } from './cached-store.ts';
import type { LargeKvStore } from './kv-namespace.ts';

/** Lets a `CachedStore` keep its whole object as one JSON text under one key of another store. */
export function largeObjectAdapter<Values extends object>(
  key: string,
  store: LargeKvStore,
  timeToLive?: number,
): StoreAdapter<Values> {
  return {
    async read() {
      const text = await store.get(key);
      return text ? JSON.parse(text) : undefined;
    },
    // Asynchronous, so that an object that can't be written makes the promise fail.
    write: async (values) => store.set(key, guardedJson(values, key), timeToLive),
    check: (name, value) => void guardedJson({ [name]: value }, key, { isTrial: true }),
    clear: () => store.delete(key),
  };
}

/**
 * JSON without references back to an object that is just being written, and with big integers. A trial
 * reports only what makes it fail: the rest is reported when it is written.
 */
function guardedJson(values: object, namespace: string, { isTrial = false } = {}): string {
  /** From the outermost object to the one whose members are being written. */
  const holders: unknown[] = [];

  return JSON.stringify(values, function (this: unknown, key: string, value: unknown) {
    if (typeof value === 'bigint') return toNumber(value, key, namespace, isTrial);
    if (typeof value !== 'object' || value === null) return value;
    while (holders.length > 0 && holders.at(-1) !== this) holders.pop();
    if (holders.includes(value)) {
      const message = `Circular reference detected at key "${key}" in namespace "${namespace}"`;
      if (!isTrial && hasCrashReporterClient()) {
        crashReporterClient.captureException(new Error(message));
      }
      return undefined;
    }
    holders.push(value);
    return value;
  });
}

function toNumber(value: bigint, key: string, namespace: string, isTrial: boolean): number {
  const number = Number(value);
  if (!Number.isSafeInteger(number)) {
    const error = new Error(
      `BigInt at key "${key}" in namespace "${namespace}" exceeds safe number bounds and cannot be serialized.`,
    );
    if (hasCrashReporterClient()) crashReporterClient.captureException(error);
    throw error;
  }
  if (!isTrial && hasCrashReporterClient()) {
    crashReporterClient.captureMessage(
      `BigInt converted to number at large-to-kv-store namespace "${namespace}" at key "${key}"`,
    );
  }
  return number;
}
