import { isRecord } from '#mesh/is-record.ts';
import { getUserMetadata, setUserMetadata } from '#runtime/service-clients/user-metadata.ts';

/** Two secrets by which the browser extension and this application know each other. */
export interface NoncePair {
  /** The extension shows this one when it connects… */
  client: string;
  /** … and gets this one back. */
  server: string;
}

/** Known to the extension as well. */
const metadataKey = 'VESK_EXTENSION_LINK';

/**
 * The cloud keeps the pair of each account, so whoever is signed in to it can read it and nobody else
 * on this machine. Makes one for an account that has none; all its machines share it.
 */
export async function obtainNoncePair(): Promise<NoncePair> {
  const { [metadataKey]: text } = await getUserMetadata([metadataKey]);
  const stored = parsePair(text);
  if (stored) return stored;
  const pair = { client: crypto.randomUUID(), server: crypto.randomUUID() };
  await setUserMetadata({ [metadataKey]: JSON.stringify(pair) });
  return pair;
}

function parsePair(text = ''): NoncePair | undefined {
  try {
    const pair: unknown = JSON.parse(text);
    if (!isRecord(pair)) return undefined;
    const { client, server } = pair;
    const isWhole = typeof client === 'string' && typeof server === 'string' && client && server;
    return isWhole ? { client, server } : undefined;
  } catch {
    return undefined;
  }
}
