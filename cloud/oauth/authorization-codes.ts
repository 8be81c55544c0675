import { createHash, randomBytes } from 'node:crypto';
import type { Grant } from './grants.ts';

interface PendingGrant extends Grant {
  redirectUri: string;
  codeChallenge: string;
  /** The application asked for a refresh token. */
  isOffline: boolean;
}

const lifetimeMs = 10 * 60_000;

/**
 * Codes that say "this user let that application in", on their way through the user's browser. Good
 * once, and only for who holds the verifier of the challenge.
 */
export class AuthorizationCodes {
  readonly #pending = new Map<string, PendingGrant & { expiresAt: number }>();

  create(grant: PendingGrant): string {
    const now = Date.now();
    for (const [code, { expiresAt }] of this.#pending) {
      if (expiresAt <= now) this.#pending.delete(code);
    }
    const code = randomBytes(24).toString('base64url');
    this.#pending.set(code, { ...grant, expiresAt: now + lifetimeMs });
    return code;
  }

  redeem(
    code: string,
    proof: { clientId: string; redirectUri: string; codeVerifier: string },
  ): PendingGrant | undefined {
    const grant = this.#pending.get(code);
    // Also when the proof fails: someone else has seen it.
    this.#pending.delete(code);
    const isGood =
      grant &&
      grant.expiresAt > Date.now() &&
      grant.clientId === proof.clientId &&
      grant.redirectUri === proof.redirectUri &&
      grant.codeChallenge === challengeOf(proof.codeVerifier);
    return isGood ? grant : undefined;
  }
}

function challengeOf(verifier: string): string {
  return createHash('sha256').update(verifier).digest('base64url');
}
