import { v5 as nameBasedId } from 'uuid';

const namespace = 'c2a0f6d1-5b0e-4a3c-9d57-1f8e6b3a7c42';

/** Stands for a token, code or sign-in address in the log, where that itself may never appear. */
export function fingerprint(secret: string | undefined): string | undefined {
  return secret && nameBasedId(secret, namespace);
}
