import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { QueuedStorage } from '#runtime/storage/queued-storage.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import type { Account, ApiEnvironment } from './contract.ts';
import { clearSignIn } from './stored-sign-in.ts';
import type { TokenCipher } from './token-cipher.ts';
import { withUnwrittenValues } from './unwritten-values.ts';

export interface AuthValues {
  installId: string;
  sessionId: string;
  /** The verifier of the last sign-in that was begun here, until somebody is signed in. */
  codeVerifier: string | undefined;
  accessToken: string | undefined;
  refreshToken: string | undefined;
  /** Milliseconds since the epoch. */
  accessTokenExpiresAt: number | undefined;
  uid: string | undefined;
  accountId: string | undefined;
  currentAccount: Account | undefined;
  nzqApiEnvironment: ApiEnvironment;
  /** Whether the next sign-in asks for the password again. */
  forceReauthentication: boolean;
  shouldTraceRequests: boolean;
  shouldLogFirstInstall: boolean;
  rarorodazOverride: unknown;
  pendingRttSignature: undefined;
}

/** What the sign-in keeps on this machine. */
export type AuthStore = StorageWithDefaults<AuthValues> & {
  /** Whether somebody is signed in with tokens whose key is out of reach in this run. */
  isLocked(): Promise<boolean>;
};

const secretKeys: readonly string[] = [
  'accessToken',
  'refreshToken',
  'codeVerifier',
] satisfies (keyof AuthValues)[];

export function createAuthStore(
  namespace: KvNamespace,
  cipher: TokenCipher,
  { sessionId, nzqApiEnvironment }: Pick<AuthValues, 'sessionId' | 'nzqApiEnvironment'>,
): AuthStore {
  const storage = new QueuedStorage(withUnwrittenValues(namespace), { sessionId });
  const store = new StorageWithDefaults<AuthValues>(encrypting(storage, cipher), {
    installId: crypto.randomUUID(),
    sessionId,
    codeVerifier: undefined,
    accessToken: undefined,
    refreshToken: undefined,
    accessTokenExpiresAt: undefined,
    uid: undefined,
    accountId: undefined,
    currentAccount: undefined,
    nzqApiEnvironment,
    forceReauthentication: false,
    shouldTraceRequests: false,
    shouldLogFirstInstall: false,
    rarorodazOverride: undefined,
    pendingRttSignature: undefined,
  });
  return Object.assign(store, {
    async isLocked() {
      const token = await storage.get('refreshToken');
      return typeof token === 'string' && cipher.decrypt(token) === undefined;
    },
  });
}

/** Lets tokens reach the storage only encrypted. */
function encrypting(storage: KvNamespace, cipher: TokenCipher): Omit<KvNamespace, 'delete'> {
  const isSecret = (key: string, value: unknown): value is string =>
    secretKeys.includes(key) && typeof value === 'string';
  // Null for what can't be read: a value that seems to be missing would be replaced by its default.
  const reveal = (key: string, value: unknown) =>
    isSecret(key, value) ? (cipher.decrypt(value) ?? null) : value;
  return {
    get: async (key) => reveal(key, await storage.get(key)),
    set: (key, value) => storage.set(key, isSecret(key, value) ? cipher.encrypt(value) : value),
    async getAll() {
      const stored = Object.entries((await storage.getAll()) ?? {});
      return Object.fromEntries(stored.map(([key, value]) => [key, reveal(key, value)]));
    },
    clear: () => clearSignIn(storage),
  };
}
