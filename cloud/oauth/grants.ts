import { createHash, randomBytes } from 'node:crypto';
import type { Accounts } from '../accounts.ts';
import { CloudError } from '../cloud-error.ts';
import type { CloudUser } from '../sample-team.ts';
import type { ServerKey } from '../server-key.ts';
import type { Records } from '../store/records.ts';
import type { Store } from '../store/store.ts';

/** That a user let an application in. Lasts until it is revoked. */
export interface Grant {
  accountId: string;
  clientId: string;
  /** Names with blanks between; empty for all that there are. */
  scope: string;
}

interface StoredGrant extends Grant {
  /** Access tokens of earlier generations have expired, whatever they say. */
  generation: number;
}

export interface AccessToken {
  text: string;
  /** Seconds from now. */
  expiresIn: number;
}

/**
 * Who let which application in, and the tokens that prove it. Only digests are stored: reading the
 * file lets nobody in.
 */
export class Grants {
  accessTokenSeconds: number;
  readonly #accounts: Accounts;
  readonly #grants: Records<StoredGrant>;
  readonly #key: ServerKey;

  constructor(store: Store, accounts: Accounts, key: ServerKey, accessTokenSeconds: number) {
    this.accessTokenSeconds = accessTokenSeconds;
    this.#accounts = accounts;
    this.#grants = store.records('grant');
    this.#key = key;
  }

  /** Answers the refresh token. */
  create(grant: Grant): string {
    const refreshToken = randomBytes(32).toString('base64url');
    this.#grants.put(digest(refreshToken), { ...grant, generation: 0 });
    return refreshToken;
  }

  find(refreshToken: string): Grant | undefined {
    return this.#grants.get(digest(refreshToken))?.value;
  }

  createAccessToken(refreshToken: string): AccessToken {
    const id = digest(refreshToken);
    const grant = this.#grants.get(id)?.value;
    if (!grant) throw new Error('There is no such grant');
    const expiresAt = Date.now() + this.accessTokenSeconds * 1000;
    const contents = [id, grant.generation, expiresAt, randomBytes(9).toString('base64url')];
    const text = contents.join('.');
    return { text: `${text}.${this.#key.sign(text)}`, expiresIn: this.accessTokenSeconds };
  }

  checkAccessToken(token: string): { user: CloudUser; scope: string } {
    const { grant, hasExpired } = this.#read(token);
    const user = this.#accounts.find(grant.accountId);
    if (!user) throw new CloudError('invalid_access_token', 401);
    if (this.#accounts.isSuspended(user.accountId)) throw new CloudError('user_suspended', 401);
    if (hasExpired) throw new CloudError('expired_access_token', 401);
    return { user, scope: grant.scope };
  }

  /** Ends the whole grant, the refresh token with it. */
  revoke(accessToken: string): void {
    this.#grants.delete(this.#read(accessToken).id);
  }

  /** Ends the access tokens that the user's applications have now, but not what they can refresh. */
  expireAccessTokens(accountId: string): void {
    for (const { id, value } of this.#grants.list()) {
      if (value.accountId === accountId) {
        this.#grants.put(id, { ...value, generation: value.generation + 1 });
      }
    }
  }

  #read(token: string): { id: string; grant: StoredGrant; hasExpired: boolean } {
    const [id = '', generation, expiresAt, nonce, signature = ''] = token.split('.');
    const contents = [id, generation, expiresAt, nonce].join('.');
    const grant = this.#key.hasSigned(contents, signature) && this.#grants.get(id)?.value;
    if (!grant) throw new CloudError('invalid_access_token', 401);
    const hasExpired = Number(generation) !== grant.generation || Number(expiresAt) <= Date.now();
    return { id, grant, hasExpired };
  }
}

function digest(token: string): string {
  return createHash('sha256').update(token).digest('base64url');
}
