import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { QueuedStorage } from '#runtime/storage/queued-storage.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import type { Account, ApiEnvironment } from './contract.ts';
import { clearSignIn } from './stored-sign-in.ts';
import type { TokenCipher } from './token-cipher.ts';

export interface AuthValues {
  installId: string;
  sessionId: string;
  /** Of the last sign-in that was begun here. */
  codeVerifier: string | undefined;
  accessToken: string | undefined;
  refreshToken: string | undefined;
  /** Milliseconds since the epoch. */
  accessTokenExpiresAt: number | undefined;
  uid: string | undefined;
  accountId: string | undefined;
  currentAccount: Account | undefined;
  nzqApiEnvironment: ApiEnvironment;
  /** The next sign-in asks for the password again. */
  forceReauthentication: boolean;
  shouldTraceRequests: boolean;
  shouldLogFirstInstall: boolean;
  rarorodazOverride: unknown;
  pendingRttSignature: undefined;
}

type AuthKey = keyof AuthValues;

const secretKeys: readonly string[] = [
  'accessToken',
  'refreshToken',
  'codeVerifier',
] satisfies AuthKey[];

/** What the sign-in keeps on this machine. Operations run in the order of their calls. */
export class AuthStore {
  readonly #values: StorageWithDefaults<AuthValues>;

  constructor(
    namespace: KvNamespace,
    cipher: TokenCipher,
    run: Pick<AuthValues, 'sessionId' | 'nzqApiEnvironment'>,
  ) {
    const storage = new QueuedStorage(namespace, { sessionId: run.sessionId });
    this.#values = new StorageWithDefaults(encrypting(storage, cipher), {
      installId: crypto.randomUUID(),
      sessionId: run.sessionId,
      codeVerifier: undefined,
      accessToken: undefined,
      refreshToken: undefined,
      accessTokenExpiresAt: undefined,
      uid: undefined,
      accountId: undefined,
      currentAccount: undefined,
      nzqApiEnvironment: run.nzqApiEnvironment,
      forceReauthentication: false,
      shouldTraceRequests: false,
      shouldLogFirstInstall: false,
      rarorodazOverride: undefined,
      pendingRttSignature: undefined,
    });
  }

  get<Key extends AuthKey>(key: Key): Promise<AuthValues[Key]> {
    return this.#values.get(key);
  }

  set<Key extends AuthKey>(key: Key, value: AuthValues[Key]): Promise<void> {
    return this.#values.set(key, value);
  }

  /** Several values as they were at one time. */
  async pick<Key extends AuthKey>(...keys: Key[]): Promise<Pick<AuthValues, Key>> {
    const entries = keys.map(async (key) => [key, await this.#values.get(key)] as const);
    return Object.fromEntries(await Promise.all(entries)) as Pick<AuthValues, Key>;
  }

  /** Writes them in this order. Nobody reads some of them new and others old. */
  async assign<Key extends AuthKey>(values: Pick<AuthValues, Key>): Promise<void> {
    const keys = Object.keys(values) as Key[];
    await Promise.all(keys.map((key) => this.#values.set(key, values[key])));
  }

  /** Everything but the id of the installation. */
  clear(): Promise<void> {
    return this.#values.clear();
  }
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
