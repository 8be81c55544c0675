import { Variant } from 'dbus-native';
import type { Bus } from '../message-bus.ts';

/** Keys of ours in the desktop's key store, by a name that we gave them. */
export interface SystemKeys {
  /** Undefined when the key isn't there or the user doesn't unlock the store. */
  find(name: string): Promise<Buffer | undefined>;
  /** Resolves to false when the store is locked: a first start asks for no password. */
  store(name: string, key: Buffer): Promise<boolean>;
  remove(name: string): Promise<void>;
}

const service = 'org.freedesktop.secrets';
const root = '/org/freedesktop/secrets';
const interfaces = {
  service: 'org.freedesktop.Secret.Service',
  collection: 'org.freedesktop.Secret.Collection',
  item: 'org.freedesktop.Secret.Item',
  prompt: 'org.freedesktop.Secret.Prompt',
};
/** What the store answers in place of an object. */
const nothing = '/';
/** Milliseconds that the user gets to type a password. */
const promptTimeoutMs = 120_000;

/** Resolves to undefined when the desktop has no key store or it doesn't answer in time. */
export async function systemKeysOf(
  bus: Bus | undefined,
  application: { id: string; name: string },
): Promise<SystemKeys | undefined> {
  if (!bus) return undefined;
  const call = (
    path: string,
    type: keyof typeof interfaces,
    member: string,
    signature: string,
    ...body: unknown[]
  ) => bus.call({ service, path, interface: interfaces[type], member, signature, body });

  let session: string;
  try {
    // "plain" leaves the key as it is on the way: the bus is a socket that only the user can read.
    const input = new Variant('s', '');
    const [, path] = await call(root, 'service', 'OpenSession', 'sv', 'plain', input);
    session = String(path);
  } catch {
    return undefined;
  }

  async function search(name: string) {
    const attributes = { application: application.id, name };
    const [open, locked] = await call(root, 'service', 'SearchItems', 'a{ss}', attributes);
    return { open: paths(open)[0], locked: paths(locked)[0] };
  }

  /** Lets the store ask the user something. Resolves to whether they agreed. */
  async function prompt(path: unknown): Promise<boolean> {
    if (path === nothing || typeof path !== 'string' || !bus) return true;
    const { promise, resolve } = Promise.withResolvers<boolean>();
    const signal = { service, path, interface: interfaces.prompt, member: 'Completed' };
    const stop = await bus.listen(signal, (dismissed) => resolve(!dismissed));
    const impatience = setTimeout(resolve, promptTimeoutMs, false);
    void bus.closed.then(() => resolve(false));
    try {
      await call(path, 'prompt', 'Prompt', 's', '');
      return await promise;
    } finally {
      clearTimeout(impatience);
      stop();
    }
  }

  return {
    async find(name) {
      const { open, locked } = await search(name);
      const item = open ?? locked;
      if (!item) return undefined;
      if (!open) {
        const [, question] = await call(root, 'service', 'Unlock', 'ao', [item]);
        if (!(await prompt(question))) return undefined;
      }
      const [secret] = await call(item, 'item', 'GetSecret', 'o', session);
      const value: unknown = Array.isArray(secret) ? secret[2] : undefined;
      return Buffer.isBuffer(value) && value.length === 32 ? value : undefined;
    },
    async store(name, key) {
      const [collection] = await call(root, 'service', 'ReadAlias', 's', 'default');
      if (typeof collection !== 'string' || collection === nothing) return false;
      const [locked] = await bus.call({
        service,
        path: collection,
        interface: 'org.freedesktop.DBus.Properties',
        member: 'Get',
        signature: 'ss',
        body: [interfaces.collection, 'Locked'],
      });
      if (locked) return false;
      const properties = {
        'org.freedesktop.Secret.Item.Label': new Variant('s', application.name),
        'org.freedesktop.Secret.Item.Attributes': new Variant('a{ss}', {
          application: application.id,
          name,
        }),
      };
      const secret = [session, Buffer.alloc(0), key, 'application/octet-stream'];
      const [item, question] = await call(
        collection,
        'collection',
        'CreateItem',
        'a{sv}(oayays)b',
        properties,
        secret,
        false,
      );
      return item !== nothing || (await prompt(question));
    },
    async remove(name) {
      const { open } = await search(name);
      if (open) await prompt((await call(open, 'item', 'Delete', ''))[0]);
    },
  };
}

function paths(value: unknown): string[] {
  return Array.isArray(value) ? value.filter((path) => typeof path === 'string') : [];
}
