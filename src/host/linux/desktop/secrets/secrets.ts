import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { join } from 'node:path';
import type { HostSecrets } from '../../../host.ts';
import type { Bus } from '../message-bus.ts';
import { createFileOnce, readFileIfAny } from './file-once.ts';
import { type SystemKeys, systemKeysOf } from './secret-service.ts';

/**
 * Encrypts with a key that lies in the desktop's key store or, where none answers, in a file.
 *
 * What was chosen first stays: whoever signs in under a desktop that unlocks its key store only
 * later would otherwise lose the texts of the last session. An encrypted text says which of the two
 * keys it needs, so both kinds stay readable whenever their key can be reached.
 *
 * Form: version, kind of key, 12 bytes nonce, 16 bytes tag, AES-256-GCM of the text.
 */
export function createSecrets(options: {
  application: { id: string; name: string };
  folder: string;
  sessionBus: Promise<Bus | undefined>;
}): HostSecrets {
  const keyFile = join(options.folder, 'encryption.key');
  const systemKeyName = join(options.folder, 'encryption.id');
  let current: Promise<Key> | undefined;
  let system: Promise<Buffer | undefined> | undefined;

  /** The key that new texts get. A failure isn't kept: a full disk may have room later. */
  function currentKey(): Promise<Key> {
    current ??= chooseKey().catch((error: unknown) => {
      current = undefined;
      throw error;
    });
    return current;
  }

  async function chooseKey(): Promise<Key> {
    const stored = await readFileIfAny(keyFile);
    if (stored) return { kind: 'file', bytes: checkedKey(stored) };
    const bytes = await systemKey({ create: true });
    if (bytes) return { kind: 'system', bytes };
    return { kind: 'file', bytes: checkedKey(await createFileOnce(keyFile, randomBytes(32))) };
  }

  /** Asked for once in each run: neither a silent store nor a user who declines gets better by it. */
  function systemKey({ create }: { create: boolean }): Promise<Buffer | undefined> {
    system ??= findSystemKey(create).catch(() => undefined);
    return system;
  }

  async function findSystemKey(create: boolean): Promise<Buffer | undefined> {
    const name = (await readFileIfAny(systemKeyName))?.toString();
    if (!name && !create) return undefined;
    const keys = await systemKeysOf(await options.sessionBus, options.application);
    if (!keys) return undefined;
    return name ? keys.find(name) : createSystemKey(keys);
  }

  /** The file with the key's name decides between two who create one at the same time. */
  async function createSystemKey(keys: SystemKeys): Promise<Buffer | undefined> {
    const name = randomBytes(16).toString('hex');
    const key = randomBytes(32);
    if (!(await keys.store(name, key))) return undefined;
    const winner = (await createFileOnce(systemKeyName, Buffer.from(name))).toString();
    if (winner === name) return key;
    await keys.remove(name);
    return keys.find(winner);
  }

  async function keyOfKind(kind: Key['kind']): Promise<Buffer> {
    const key =
      kind === 'file'
        ? await readFileIfAny(keyFile).then((stored) => stored && checkedKey(stored))
        : await systemKey({ create: false });
    if (!key) throw new Error(`The ${kind} key that encrypted this text can't be reached`);
    return key;
  }

  return {
    get protection() {
      return currentKey().then((key) => key.kind);
    },
    async encrypt(text) {
      const { kind, bytes } = await currentKey();
      const header = Buffer.from([version, kinds.indexOf(kind)]);
      const nonce = randomBytes(nonceLength);
      const cipher = createCipheriv('aes-256-gcm', bytes, nonce).setAAD(header);
      const content = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
      return Buffer.concat([header, nonce, cipher.getAuthTag(), content]);
    },
    async decrypt(encrypted) {
      const data = Buffer.from(encrypted);
      const kind = kinds[data[1] ?? -1];
      if (data[0] !== version || !kind || data.length < contentStart) {
        throw new Error('This is no text that was encrypted here');
      }
      const key = await keyOfKind(kind);
      const nonce = data.subarray(2, 2 + nonceLength);
      const decipher = createDecipheriv('aes-256-gcm', key, nonce, { authTagLength: tagLength })
        .setAAD(data.subarray(0, 2))
        .setAuthTag(data.subarray(2 + nonceLength, contentStart));
      const text = decipher.update(data.subarray(contentStart));
      return Buffer.concat([text, decipher.final()]).toString('utf8');
    },
  };
}

interface Key {
  kind: 'system' | 'file';
  bytes: Buffer;
}

/** Written into each encrypted text by its place here. */
const kinds: readonly Key['kind'][] = ['system', 'file'];
const version = 1;
const nonceLength = 12;
const tagLength = 16;
const contentStart = 2 + nonceLength + tagLength;

function checkedKey(bytes: Buffer): Buffer {
  if (bytes.length !== 32) throw new Error('The file with the encryption key is damaged');
  return bytes;
}
