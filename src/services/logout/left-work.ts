import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { LogoutReason } from './contract.ts';

const log = tagged('service-logout/left-work');

/** What somebody has changed and the cloud hasn't taken yet, as plain data. */
export interface UnsentWork {
  getUnsent(): Promise<readonly unknown[]>;
  /** Sends the changes after all. Twice is as good as once. */
  takeBack(values: readonly unknown[]): Promise<void>;
}

export interface LeftWorkOptions {
  /** An account's own namespace. It outlasts whatever is deleted after a sign-out. */
  namespaceOf(accountId: string): KvNamespace;
  /** The account whose data this machine has. */
  getOwner(): Promise<unknown>;
}

/**
 * When the cloud ends somebody's sign-in, nobody has asked them about what it hadn't taken yet. That waits
 * here until the same account signs in again, whoever uses the application meanwhile.
 */
export class LeftWork {
  readonly #options: LeftWorkOptions;
  readonly #works = new Map<string, UnsentWork>();
  /** Account of who has signed in and has their own data. */
  #account: string | undefined;

  constructor(options: LeftWorkOptions) {
    this.#options = options;
  }

  /** Returns what to call when the sign-in ends, before the work itself is forgotten. */
  register(name: string, work: UnsentWork): (reason: LogoutReason) => Promise<void> {
    this.#works.set(name, work);
    if (this.#account) void this.#return(this.#account, name);
    return async (reason) => {
      this.#account = undefined;
      // Who signs out by hand has been asked.
      if (!reason.startsWith('auto--')) return;
      const [owner, unsent] = await Promise.all([this.#options.getOwner(), work.getUnsent()]);
      if (typeof owner !== 'string' || unsent.length === 0) return;
      const namespace = this.#options.namespaceOf(owner);
      await namespace.set(name, [...readList(await namespace.get(name)), ...unsent]);
      log.infoRemoteNoPii(`Kept ${unsent.length} unsent changes of ${name}`);
    };
  }

  /** The account has signed in, and nobody else's data are here any more. */
  async giveBack(accountId: string): Promise<void> {
    this.#account = accountId;
    await Promise.all([...this.#works.keys()].map((name) => this.#return(accountId, name)));
  }

  async #return(accountId: string, name: string): Promise<void> {
    try {
      const namespace = this.#options.namespaceOf(accountId);
      const left = readList(await namespace.get(name));
      if (left.length === 0) return;
      await this.#works.get(name)?.takeBack(left);
      await namespace.delete(name);
    } catch (error) {
      // The work stays where it is until the next start.
      log.errorRemoteNoPii(`Unsent changes of ${name} could not be taken back`, error);
    }
  }
}

function readList(stored: unknown): readonly unknown[] {
  return Array.isArray(stored) ? stored : [];
}
