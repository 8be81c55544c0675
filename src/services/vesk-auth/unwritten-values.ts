import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';

const log = tagged('service-auth');

/**
 * A namespace that keeps in memory what the disk doesn't take, as when it is full, and writes it with the
 * next call that finds room. Else a renewed token would be lost, and the cloud may take the old one no
 * longer. One call at a time.
 */
export function withUnwrittenValues(namespace: KvNamespace): KvNamespace {
  const unwritten = new Map<string, unknown>();
  const write = async () => {
    try {
      for (const [key, value] of unwritten) {
        await namespace.set(key, value);
        unwritten.delete(key);
      }
    } catch (error) {
      log.warnLocal('The disk doesn’t take what belongs to the sign-in', error);
    }
  };
  return {
    async get(key) {
      await write();
      return unwritten.has(key) ? unwritten.get(key) : namespace.get(key);
    },
    async set(key, value) {
      unwritten.set(key, value);
      await write();
    },
    async getAll() {
      await write();
      return { ...(await namespace.getAll()), ...Object.fromEntries(unwritten) };
    },
    delete(key) {
      unwritten.delete(key);
      return namespace.delete(key);
    },
    clear() {
      unwritten.clear();
      return namespace.clear();
    },
  };
}
