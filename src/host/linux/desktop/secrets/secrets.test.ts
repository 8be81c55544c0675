/*
 * Tests the encryption of texts with real files in a temporary folder and, where a key store is
 * needed, with a small one that answers on a private message bus. Several objects made over the
 * same folder play the part of successive or simultaneous starts: they share nothing in memory, so
 * what one decrypts for another must come from the files or the store. Tests steer the store
 * through its flags and read its counters and items to see what it was asked.
 */
import { readdir, readFile, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { createBroker, defineInterface } from 'dbus-native';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import { type Bus, connectToBus } from '../message-bus.ts';
import { createSecrets } from './secrets.ts';

let folder: TemporaryFolder;
const endings: (() => unknown)[] = [];

beforeEach(async () => {
  folder = await temporaryFolder();
});
afterEach(async () => {
  // Last in, first out: connections close before the broker that they depend on. Taking everything
  // out of the list leaves it empty for the next test.
  for (const end of endings.splice(0).reverse()) await end();
  await folder.remove();
});

/** Each call stands for one start of the application. */
const secretsWith = (bus?: Bus) =>
  createSecrets({
    application: { id: 'vesk', name: 'Vesk' },
    folder: join(folder.path, 'data'),
    sessionBus: Promise.resolve(bus),
  });

const text = 'refresh-token: Grüße 🔑';

test('without a key store the key lies in a file that only the user can read', async () => {
  const secrets = secretsWith();
  const encrypted = await secrets.encrypt(text);
  expect(await secrets.protection).toBe('file');
  expect(Buffer.from(encrypted).includes('token')).toBe(false);
  // Each encryption draws a new nonce, so the same text never looks the same twice.
  expect(await secrets.encrypt(text)).not.toEqual(encrypted);
  // A second start has no key in memory and must read it from the file.
  expect(await secretsWith().decrypt(encrypted)).toBe(text);
  // The mask drops the bits for the file type and leaves the permissions.
  expect((await stat(join(folder.path, 'data', 'encryption.key'))).mode & 0o777).toBe(0o600);
});

test('starts at the same time agree on one key', async () => {
  const starts = Array.from({ length: 12 }, () => secretsWith());
  const encrypted = await Promise.all(starts.map((secrets) => secrets.encrypt(text)));
  const later = secretsWith();
  for (const one of encrypted) expect(await later.decrypt(one)).toBe(text);
  // Those that came too late read the winner's file. Every start removes its own draft, so no
  // other name is left.
  expect(await readdir(join(folder.path, 'data'))).toEqual(['encryption.key']);
});

test('refuses what was changed, cut short, or encrypted elsewhere', async () => {
  const secrets = secretsWith();
  const encrypted = Buffer.from(await secrets.encrypt(text));
  for (let at = 0; at < encrypted.length; at++) {
    const changed = Buffer.from(encrypted);
    // Flips the lowest bit. In byte 0 that spoils the version, and in byte 1 it turns kind 1, the
    // file, into kind 0, the key store, which has no key here. Changes in the nonce, the tag or
    // the content fail when the tag is checked.
    changed[at] = (changed[at] ?? 0) ^ 1;
    await expect(secrets.decrypt(changed), `byte ${at}`).rejects.toThrow();
    // Below 30 bytes the header, nonce and tag aren't complete, and the length alone is refused.
    // From 30 on, the tag no longer fits the shorter content.
    await expect(secrets.decrypt(encrypted.subarray(0, at)), `length ${at}`).rejects.toThrow();
  }
  const keyFile = join(folder.path, 'data', 'encryption.key');
  const key = await readFile(keyFile);
  // This one has the right length, so it is used as a key and only the tag tells that it is the
  // wrong one.
  await writeFile(keyFile, Buffer.alloc(32));
  await expect(secretsWith().decrypt(encrypted)).rejects.toThrow();
  // A damaged key opens nothing, but keeps nobody from the next one.
  await writeFile(keyFile, key.subarray(1));
  const next = secretsWith();
  // The attempt itself moves the file with 31 bytes aside, after which there is no key to be
  // found.
  await expect(next.decrypt(encrypted)).rejects.toThrow("can't be reached");
  expect(await secretsWith().decrypt(await next.encrypt(text))).toBe(text);
  expect((await readdir(join(folder.path, 'data'))).join()).toMatch(
    /encryption\.key\.\d+\.corrupt/,
  );
});

test('uses the key store of the desktop, and asks the user to unlock it', async () => {
  const store = await openKeyStore();
  const first = secretsWith(await store.connect());
  const encrypted = await first.encrypt(text);
  expect(await first.protection).toBe('system');
  // The folder holds only the name under which the store keeps the key, not the key.
  expect(await readdir(join(folder.path, 'data'))).toEqual(['encryption.id']);

  store.isLocked = true;
  // A search in the locked store lists the item as locked, so this start must unlock it through a
  // prompt before it can read the secret.
  expect(await secretsWith(await store.connect()).decrypt(encrypted)).toBe(text);
  expect(store.questions).toBe(1);

  // The user declines: old texts stay closed, new ones get a key of their own.
  store.isLocked = true;
  // The prompt now ends as dismissed and the store stays locked.
  store.isDeclined = true;
  const declined = secretsWith(await store.connect());
  await expect(declined.decrypt(encrypted)).rejects.toThrow("can't be reached");
  const later = await declined.encrypt(text);
  expect(await declined.protection).toBe('file');
  // One question came from the start before and one from this start. Its encryption reuses the
  // answer that the decryption got, instead of asking again.
  expect(store.questions).toBe(2);

  store.isLocked = false;
  const last = secretsWith(await store.connect());
  expect(await last.decrypt(encrypted)).toBe(text);
  // Each text names its kind of key, so one start reads both: the first with the key from the
  // store, this one with the key from the file.
  expect(await last.decrypt(later)).toBe(text);
});

test('a start without the key store changes nothing for those that have it', async () => {
  const store = await openKeyStore();
  const encrypted = await secretsWith(await store.connect()).encrypt(text);
  const without = secretsWith();
  await expect(without.decrypt(encrypted)).rejects.toMatchObject({ code: 'ENOKEY' });
  // No store can be reached, so this creates a key file beside the name that the first start left.
  const meanwhile = await without.encrypt(text);
  const later = secretsWith(await store.connect());
  // With both files there, the name of the system key outweighs the key file.
  expect(await later.protection).toBe('system');
  expect(await later.decrypt(encrypted)).toBe(text);
  expect(await later.decrypt(meanwhile)).toBe(text);
});

test('starts at the same time agree on one key in the key store', async () => {
  const store = await openKeyStore();
  const buses = await Promise.all(Array.from({ length: 5 }, () => store.connect()));
  const encrypted = await Promise.all(buses.map((bus) => secretsWith(bus).encrypt(text)));
  const later = secretsWith(await store.connect());
  for (const one of encrypted) expect(await later.decrypt(one)).toBe(text);
  // Each start may put a key of its own into the store, but only one gets its name into the file.
  // The others remove theirs and fetch the winner's.
  expect(store.items.size).toBe(1);
});

test('a first start does not ask for the password of a locked key store', async () => {
  const store = await openKeyStore();
  store.isLocked = true;
  const secrets = secretsWith(await store.connect());
  // Creating a key looks at the Locked property first and gives up without a prompt.
  expect(await secrets.protection).toBe('file');
  expect(store.questions).toBe(0);
});

/** A key store as desktops have it, on a bus of its own. */
async function openKeyStore() {
  const root = '/org/freedesktop/secrets';
  const nothing = '/';
  const broker = createBroker();
  const socket = join(folder.path, 'bus');
  const address = await new Promise<string>((resolve, reject) =>
    broker.listen({ socket }, (error, at) => (error ? reject(error) : resolve(at))),
  );
  endings.push(() => broker.close());
  const connect = async () => {
    const bus = await connectToBus(address);
    if (!bus) throw new Error('The bus does not answer');
    endings.push(() => bus.close());
    return bus;
  };
  // The handlers below read these flags at the time of each call, so a test can change them
  // between two starts.
  const store = {
    connect,
    items: new Map<string, { name: string; key: Buffer }>(),
    isLocked: false,
    isDeclined: false,
    questions: 0,
  };
  const { native } = await connect();
  let lastItem = 0;

  async function addItem(name: string, key: Buffer): Promise<string> {
    // The counter only grows, so the path of a deleted item isn't used again.
    const path = `${root}/item/${++lastItem}`;
    store.items.set(path, { name, key });
    const methods = {
      GetSecret: {
        in: { session: 'o' },
        out: { secret: '(oayays)' },
        handler: ({ session }: { session: string }) => {
          // Makes a reading fail that doesn't wait until the user has unlocked the store.
          if (store.isLocked) throw new Error('The item is locked');
          return [session, Buffer.alloc(0), key, 'application/octet-stream'];
        },
      },
      Delete: {
        out: { prompt: 'o' },
        handler: () => {
          store.items.delete(path);
          return nothing;
        },
      },
    };
    await native.export(path, defineInterface({ name: 'org.freedesktop.Secret.Item', methods }));
    return path;
  }

  const prompt = defineInterface({
    name: 'org.freedesktop.Secret.Prompt',
    methods: {
      Prompt: {
        in: { window: 's' },
        handler: () => {
          store.questions++;
          // Must come before the signal: whoever hears it may ask for the secret at once. Agreeing
          // unlocks the store, declining leaves it locked.
          store.isLocked = store.isDeclined;
          // Sent before the call to Prompt is answered, so a client has to listen before it calls.
          prompt.emit.Completed?.(store.isDeclined, ['s', '']);
          return null;
        },
      },
    },
    signals: { Completed: { args: { isDismissed: 'b', result: 'v' } } },
  });
  const collection = defineInterface({
    name: 'org.freedesktop.Secret.Collection',
    properties: { Locked: { type: 'b', access: 'read', get: () => store.isLocked } },
    methods: {
      CreateItem: {
        in: { properties: 'a{sv}', secret: '(oayays)', isReplacing: 'b' },
        out: { item: 'o', prompt: 'o' },
        handler: async (args: {
          properties: { 'org.freedesktop.Secret.Item.Attributes': { name: string } };
          secret: [string, Buffer, Buffer, string];
        }) => {
          const { name } = args.properties['org.freedesktop.Secret.Item.Attributes'];
          return { item: await addItem(name, args.secret[2]), prompt: nothing };
        },
      },
    },
  });
  const service = defineInterface({
    name: 'org.freedesktop.Secret.Service',
    methods: {
      OpenSession: {
        in: { algorithm: 's', input: 'v' },
        out: { output: 'v', session: 'o' },
        handler: () => ({ output: ['s', ''], session: `${root}/session` }),
      },
      ReadAlias: {
        in: { name: 's' },
        out: { collection: 'o' },
        handler: () => `${root}/collection`,
      },
      SearchItems: {
        in: { attributes: 'a{ss}' },
        out: { open: 'ao', locked: 'ao' },
        handler: ({ attributes }: { attributes: { name: string } }) => {
          const found = [...store.items].filter(([, item]) => item.name === attributes.name);
          const paths = found.map(([path]) => path);
          // The lock holds for the store as a whole, so all matches land in the same one of the
          // two lists.
          return store.isLocked ? { open: [], locked: paths } : { open: paths, locked: [] };
        },
      },
      Unlock: {
        in: { items: 'ao' },
        out: { unlocked: 'ao', prompt: 'o' },
        // Unlocks nothing by itself and always points to the prompt, so that each unlocking counts
        // as a question.
        handler: () => ({ unlocked: [], prompt: `${root}/prompt` }),
      },
    },
  });
  await native.export(root, service);
  await native.export(`${root}/collection`, collection);
  await native.export(`${root}/prompt`, prompt);
  // The name comes last: once clients can find the service, all of its fixed objects are there to
  // answer.
  await native.ownName('org.freedesktop.secrets');
  return store;
}
