import { HavlundAuth } from '#api/havlund-auth.ts';
import { isRecord } from '#mesh/is-record.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { loadOnce } from '#runtime/load-once.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { TokenCipher } from '#services/vesk-auth/token-cipher.ts';

/**
 * A developer's sign-in to the staging cloud, which chats name so that the cloud asks its own staging
 * services. It begins with the refresh token of the build settings.
 */
interface StagingSignIn {
  accessToken: string;
  refreshToken: string;
  /** Milliseconds since the epoch. */
  accessTokenExpiresAt: number;
}

export interface StagingStorage {
  open: () => Promise<KvNamespace>;
  cipher: TokenCipher;
}

const log = tagged('hvk-api');
const key = 'stagingAuth';

let storage: StagingStorage | undefined;

/** Opened only where there may be such a sign-in: hardly any user has one. */
export function setStagingStorage(place: StagingStorage): void {
  storage = { ...place, open: loadOnce(place.open) };
}

/**
 * Undefined without a staging sign-in. An expired token when there is no way to a new one. Calls at the
 * same time share one answer: a refresh token may be good for one use.
 */
export const getStagingAccessToken = dedupeConcurrentCalls(readOrRenewToken);

async function readOrRenewToken(): Promise<string | undefined> {
  if (!storage || !(buildSettings.stagingClientId || buildSettings.stagingRefreshToken)) {
    return undefined;
  }
  const { cipher } = storage;
  const namespace = await storage.open();
  const signIn = readSignIn(await namespace.get(key), cipher);
  if (!signIn) return undefined;
  const { accessToken, refreshToken, accessTokenExpiresAt } = signIn;
  if (accessTokenExpiresAt > Date.now() + buildSettings.stagingTokenMarginMs) return accessToken;
  const { stagingClientId: clientId, stagingClientSecret: clientSecret } = buildSettings;
  if (!clientId || !clientSecret) {
    log.debug('Cannot refresh staging token — credentials not configured');
    return accessToken || undefined;
  }
  try {
    const oauth = new HavlundAuth({ clientId, clientSecret });
    oauth.setRefreshToken(refreshToken);
    await oauth.refreshAccessToken();
    const renewed = {
      ...signIn,
      accessToken: oauth.getAccessToken() ?? '',
      refreshToken: oauth.getRefreshToken() ?? '',
      accessTokenExpiresAt: oauth.getAccessTokenExpiresAt()?.getTime() ?? 0,
    };
    await namespace.set(key, cipher.encrypt(JSON.stringify(renewed)));
    log.infoRemoteNoPii('Staging access token refreshed');
    return renewed.accessToken;
  } catch (error) {
    log.errorRemoteNoPii('Failed to refresh staging access token', error);
    return accessToken || undefined;
  }
}

function readSignIn(stored: unknown, cipher: TokenCipher): StagingSignIn | undefined {
  const text = typeof stored === 'string' ? cipher.decrypt(stored) : undefined;
  const signIn: unknown = text ? JSON.parse(text) : stored;
  if (isSignIn(signIn)) return signIn;
  const { stagingRefreshToken: refreshToken } = buildSettings;
  return refreshToken ? { accessToken: '', refreshToken, accessTokenExpiresAt: 0 } : undefined;
}

function isSignIn(value: unknown): value is StagingSignIn {
  return (
    isRecord(value) &&
    typeof value.accessToken === 'string' &&
    typeof value.refreshToken === 'string' &&
    typeof value.accessTokenExpiresAt === 'number'
  );
}
