import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';

/** Stands before every text that was encrypted here: all others are read as they are. */
const marker = 'encrypted:1:';
const algorithm = 'aes-256-gcm';
/** Bytes. */
const nonceLength = 12;
const tagLength = 16;

/** Keeps tokens unreadable in files. */
export interface TokenCipher {
  encrypt(text: string): string;
  /** Undefined when it was encrypted with another key. Texts that never were are answered as such. */
  decrypt(text: string): string | undefined;
}

/** The keys come from `loadTokenKey`, through the parameters of the worker. */
export function createTokenCipher(base64Keys: string): TokenCipher {
  const keys = base64Keys.split(',').map((text) => Buffer.from(text, 'base64'));
  const [newestKey = Buffer.alloc(0)] = keys;
  return {
    encrypt(text) {
      const nonce = randomBytes(nonceLength);
      const cipher = createCipheriv(algorithm, newestKey, nonce);
      const content = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
      return marker + Buffer.concat([nonce, cipher.getAuthTag(), content]).toString('base64');
    },
    decrypt(text) {
      if (!text.startsWith(marker)) return text;
      const data = Buffer.from(text.slice(marker.length), 'base64');
      for (const key of keys) {
        try {
          return decrypt(data, key);
        } catch {
          // Another key may fit.
        }
      }
      return undefined;
    },
  };
}

function decrypt(data: Buffer, key: Buffer): string {
  const content = data.subarray(nonceLength + tagLength);
  const decipher = createDecipheriv(algorithm, key, data.subarray(0, nonceLength), {
    authTagLength: tagLength,
  }).setAuthTag(data.subarray(nonceLength, nonceLength + tagLength));
  return Buffer.concat([decipher.update(content), decipher.final()]).toString('utf8');
}
