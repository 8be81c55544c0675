import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('user-metadata');

/** What the cloud keeps for the user, for the main process and the workers. */
export const { getUserMetadata, setUserMetadata } = getp('user-metadata');

/**
 * Reads an object that was stored as metadata: the JSON text of its JSON text. Null when there is
 * none.
 */
export function getUserMetadataObject(
  key: string,
  raw: string | null | undefined,
): Record<string, unknown> | null {
  if (raw === null || raw === undefined) return null;
  const text = parse(raw, `getUserMetadataObject: failed to parse outer JSON for key "${key}"`);
  if (text === null) return null;
  const value = parse(
    String(text),
    `getUserMetadataObject: failed to parse inner JSON for key "${key}"`,
  );
  if (value === null || (isRecord(value) && !Array.isArray(value))) return value;
  const kind = Array.isArray(value) ? 'array' : typeof value;
  const message = `getUserMetadataObject: expected an object or nothing for key "${key}", got ${kind}`;
  log.errorRemoteNoPii(message);
  throw new Error(message);
}

function parse(text: string, failure: string): unknown {
  try {
    return JSON.parse(text);
  } catch (error) {
    log.errorRemoteNoPii(failure);
    throw error;
  }
}
