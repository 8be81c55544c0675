import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';

/** Who wants to connect, by their own account. */
export interface ConnectionInfo {
  uid: string;
  /** "extension" for the browser extension. */
  surface: string;
  version: string;
  nonce: string;
}

const log = tagged('main/extension-bridge');

/** Only this machine is listened to. */
export const listeningAddress = '127.0.0.1';

/**
 * Reads a request to connect. Undefined unless it comes from our extension and was meant for this
 * port: browsers tell both truthfully, which keeps web pages out, also those whose host name leads
 * to this machine. Other programs can pretend, so this alone lets nobody in.
 */
export function validateConnection(
  origin: string | undefined,
  host: string | undefined,
  url: string | undefined,
  port: number,
): ConnectionInfo | undefined {
  if (!origin || !host || !url) return undefined;
  if (!buildSettings.extensionOrigins.split(',').includes(origin)) return undefined;
  if (host !== `${listeningAddress}:${port}`) return undefined;
  try {
    const { searchParams } = new URL(url, `http://${host}`);
    const [uid, surface, version, nonce] = ['uid', 'surface', 'version', 'nonce'].map((name) =>
      searchParams.get(name),
    );
    return uid && surface && version && nonce ? { uid, surface, version, nonce } : undefined;
  } catch (error) {
    log.errorRemoteNoPii('Failed to validate WebSocket connection', withoutInput(error));
    return undefined;
  }
}

/** Errors of the address parser carry what they couldn't read, which may hold a nonce. */
function withoutInput(error: unknown): string {
  return error instanceof Error ? `${error.name}: ${error.message}` : 'unknown';
}
