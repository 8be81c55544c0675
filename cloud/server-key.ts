import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import type { Store } from './store/store.ts';

/** Signs what clients only keep for the cloud, such as tokens. Stays the same for as long as the store. */
export class ServerKey {
  readonly #key: Buffer;

  constructor(store: Store) {
    const keys = store.records<string>('server-key');
    const { value } = keys.get('') ?? keys.put('', randomBytes(32).toString('base64'));
    this.#key = Buffer.from(value, 'base64');
  }

  sign(text: string): string {
    return createHmac('sha256', this.#key).update(text).digest('base64url');
  }

  hasSigned(text: string, signature: string): boolean {
    const expected = Buffer.from(this.sign(text));
    const given = Buffer.from(signature);
    return given.length === expected.length && timingSafeEqual(given, expected);
  }
}
