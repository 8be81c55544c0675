import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { rename } from 'node:fs/promises';
import { join } from 'node:path';
import { loadOnce } from '#runtime/load-once.ts';
import type { HostSecrets } from '../../../host.ts';
import type { Bus } from '../message-bus.ts';
import { createFileOnce, readFileIfAny } from './file-once.ts';
import { type SystemKeys, systemKeysOf } from './secret-service.ts';

/**
 * Encrypts with a key that lies in the desktop's key store or, where none answers, in a file.
 *
 * What was chosen first stays: whoever signs in under a desktop that unlocks its key store only
 * later would otherwise lose the texts of the last session. An encrypted text says which of the two
 * keys it needs, so both kinds stay readable whenever their key can be reached. An error with the code
 * "ENOKEY" says that it can't be now, but may be later.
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
  let system: Promise<Buffer | undefined> | undefined;

  /** The key that new texts get. */
  const currentKey = loadOnce(chooseKey);

  async function chooseKey(): Promise<Key> {
    const stored = await fileKey();
    const isSystemChosen = (await readFileIfAny(systemKeyName)) !== undefined;
    const bytes = stored && !isSystemChosen ? undefined : await systemKey({ create: true });
    if (bytes) return { kind: 'system', bytes };
    return {
      kind: 'file',
      bytes: stored ?? (await createFileOnce(keyFile, randomBytes(keyLength))),
    };
  }

  /** A damaged one is of no use to anybody: it moves aside and makes room for the next. */
  async function fileKey(): Promise<Buffer | undefined> {
    const stored = await readFileIfAny(keyFile);
    if (stored && stored.length !== keyLength) {
      await rename(keyFile, `${keyFile}.${Date.now()}.corrupt`);
      return undefined;
    }
    return stored;
  }

  /**
   * A user who declines is asked once in each run. A store that doesn't answer is asked again: it may
   * start later than we do.
   */
  function systemKey({ create }: { create: boolean }): Promise<Buffer | undefined> {
    system ??= findSystemKey(create).catch(() => undefined);
    return system;
  }

  async function findSystemKey(create: boolean): Promise<Buffer | undefined> {
    const name = (await readFileIfAny(systemKeyName))?.toString();
    const keys =
      name || create
        ? await systemKeysOf(await options.sessionBus, options.application)
        : undefined;
    if (!keys) {
      system = undefined;
      return undefined;
    }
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
    const key = kind === 'file' ? await fileKey() : await systemKey({ create: false });
    if (key) return key;
    const failure = new Error(`The ${kind} key that encrypted this text can't be reached`);
    throw kind === 'file' ? failure : Object.assign(failure, { code: 'ENOKEY' });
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
/** Bytes. */
const keyLength = 32;
const nonceLength = 12;
const tagLength = 16;
const contentStart = 2 + nonceLength + tagLength;
