import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';

/** Namespace of the local database in which the sign-in worker keeps tokens, account and ids. */
export const signInNamespace = 'vesk-auth';

/** Raised when an older version couldn't read what this one stores there. */
export const signInSchemaVersion = 1;

const installIdKey = 'installId';

/**
 * Forgets who was signed in. The id of the installation stays, also when the process ends in the
 * middle of this.
 */
export async function clearSignIn(namespace: KvNamespace): Promise<void> {
  const stored = await namespace.getAll().catch(() => undefined);
  if (stored) {
    const keys = Object.keys(stored).filter((key) => key !== installIdKey);
    await Promise.all(keys.map((key) => namespace.delete(key)));
    return;
  }
  // Without a value that can't be read, the keys would be known.
  const installId = await namespace.get(installIdKey);
  await namespace.clear();
  if (installId) await namespace.set(installIdKey, installId);
}
