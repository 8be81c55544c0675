import { v4 } from 'uuid';

export const UUID = {
  /** Random, in lower case. */
  v4: (): string => v4(),
  /** 16 of them. */
  getRandomBytes: (): Uint8Array => crypto.getRandomValues(new Uint8Array(16)),
};
