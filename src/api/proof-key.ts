import { toBase64 } from './json-argument.ts';

/** Whoever asks for a code sends the challenge along, and only who has the verifier can use the code. */
export interface ProofKey {
  verifier: string;
  challenge: string;
}

/** A key that proves the origin of one sign-in code (RFC 7636, method S256). */
export async function createProofKey(
  verifier = toBase64Url(crypto.getRandomValues(new Uint8Array(32))),
): Promise<ProofKey> {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier));
  return { verifier, challenge: toBase64Url(new Uint8Array(digest)) };
}

function toBase64Url(bytes: Uint8Array): string {
  return toBase64(bytes).replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '');
}
