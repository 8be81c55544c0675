import type { Duplex } from 'node:stream';
import x11, { type Callback, type Client } from 'x11';
import {
  type CoreRequests,
  type ExtensionRequests,
  unansweredExtensionRequests,
  type WindowAttributes,
} from './requests.ts';

/**
 * A connection to an X11 display.
 *
 * Requests are sent in the order of the calls, and the server works them off in that order.
 * Several subjects may share one connection: each selects the events that it needs, and the
 * connection sums them up, since the server keeps one selection for each connection and window.
 */
export interface X11Connection {
  /** The window that fills the screen, parent of all others. */
  readonly root: number;
  readonly keycodes: { readonly first: number; readonly last: number };
  /** Resolves when the connection has ended, by `close` or because the display went away. */
  readonly closed: Promise<void>;
  /** The socket itself, for who leaves the connection to another program. */
  readonly stream: Duplex;

  /** Looks up names that the protocol sends as numbers, also "ATOM", "CARDINAL" and the like. */
  atoms<Name extends string>(names: readonly Name[]): Promise<Readonly<Record<Name, number>>>;
  atomName(atom: number): Promise<string>;

  /** Resolves to the answer, or to nothing once the server did it. Fails with an `X11Error`. */
  call<Name extends keyof CoreRequests>(
    name: Name,
    ...args: Parameters<CoreRequests[Name]>
  ): Promise<ReturnType<CoreRequests[Name]>>;
  /** Like `call` for when the answer doesn't matter. Failures, mostly of gone windows, are dropped. */
  send<Name extends keyof CoreRequests>(name: Name, ...args: Parameters<CoreRequests[Name]>): void;
  /** Fails when the display lacks the extension. */
  extension<Name extends keyof ExtensionRequests>(name: Name): Promise<X11Extension<Name>>;

  /** A new number for a window or pixmap that we are about to create. */
  allocateId(): number;

  /** Undefined when the window has no such property. */
  getProperty(window: number, property: number): Promise<X11Property | undefined>;
  /** A property's 32-bit numbers; empty when absent. */
  getNumbers(window: number, property: number): Promise<number[]>;
  setNumbers(window: number, property: number, type: number, values: readonly number[]): void;
  setBytes(window: number, property: number, type: number, bytes: Uint8Array): void;

  /** Sends a message about a window to the window manager. */
  messageToManager(window: number, type: number, data: readonly number[]): void;

  /**
   * Calls back with the events of a window, also those of its children that `mask` selects there.
   * Returns what ends it. Events that need no selection, such as grabbed keys, come with mask 0;
   * those of the whole display, such as a changed keyboard, come to window 0.
   */
  listen(window: number, mask: number, listener: (event: X11Event) => void): () => void;

  close(): void;
}

export interface X11Extension<Name extends keyof ExtensionRequests> {
  call<Request extends keyof ExtensionRequests[Name] & string>(
    name: Request,
    ...args: RequestArguments<ExtensionRequests[Name][Request]>
  ): Promise<RequestResult<ExtensionRequests[Name][Request]>>;
}

type RequestArguments<Request> = Request extends (...args: infer Args) => unknown ? Args : never;
type RequestResult<Request> = Request extends (...args: never) => infer Result ? Result : never;

export interface X11Property {
  type: number;
  /** Bits of one element: 8, 16 or 32. */
  format: number;
  data: Buffer;
}

/** An event with the fields that the package "x11" gives it; which ones depends on the name. */
export interface X11Event {
  readonly name: string;
  /** The window that the event is about. */
  readonly wid?: number;
  readonly [field: string]: unknown;
}

export class X11Error extends Error {
  override readonly name = 'X11Error';
  /** The protocol's number, see `x11ErrorCodes`. */
  readonly code: number;

  constructor(request: string, code: number, text: string) {
    super(`${request}: ${text}`);
    this.code = code;
  }
}

export const x11ErrorCodes = { window: 3, match: 8, access: 10 } as const;

export const x11EventMasks = {
  buttonPress: 0x4,
  buttonRelease: 0x8,
  pointerMotion: 0x40,
  structureNotify: 0x20000,
  substructureNotify: 0x80000,
  substructureRedirect: 0x100000,
  focusChange: 0x200000,
  propertyChange: 0x400000,
} as const;

/** Longest property that we read, in units of four bytes: 16 MiB. */
const maximumPropertyLength = 4 * 1024 * 1024;

/** Connects to a display such as ":0". Fails when there is none or when it refuses us. */
export async function openX11Connection(display: string): Promise<X11Connection> {
  const { client, screen, min_keycode, max_keycode } = await connect(display);
  const [first] = screen;
  if (!first) throw new Error(`The display ${display} has no screen`);
  const { root } = first;
  const atomNumbers = new Map<string, Promise<number>>();
  const atomNames = new Map<number, Promise<string>>();
  const listeners = new Map<number, Set<{ mask: number; listener: (event: X11Event) => void }>>();
  const waiting = new Set<(reason: Error) => void>();
  let ended = false;

  const closed = new Promise<void>((resolve) => {
    const end = () => {
      ended = true;
      for (const reject of waiting) reject(new Error('The connection to the display has ended'));
      waiting.clear();
      resolve();
    };
    client.stream.once('close', end);
    client.stream.once('end', end);
  });

  // Errors that nobody waits for. Mostly a window went away between an event and our answer to it;
  // without a listener they would end the process.
  client.on('error', () => undefined);
  client.on('event', (event: X11Event) => {
    for (const entry of [...(listeners.get(receiverOf(event)) ?? [])]) entry.listener(event);
  });

  function request(target: object, name: string, args: readonly unknown[], answered = true) {
    return new Promise<unknown>((resolve, reject) => {
      if (ended) return reject(new Error(`${name}: the connection to the display has ended`));
      const callback: Callback = (error, result) => {
        waiting.delete(reject);
        if (error) reject(errorFrom(name, error));
        else resolve(result);
        return true;
      };
      const method: unknown = Reflect.get(target, name);
      if (typeof method !== 'function') return reject(new Error(`${name}: no such request`));
      if (answered) waiting.add(reject);
      method.apply(target, answered ? [...args, callback] : args);
      if (!answered) resolve(undefined);
    });
  }

  function send(name: string, args: readonly unknown[]) {
    const method: unknown = Reflect.get(client, name);
    if (!ended && typeof method === 'function') method.apply(client, args);
  }

  function updateSelection(window: number) {
    const masks = [...(listeners.get(window) ?? [])].map((entry) => entry.mask);
    const values: WindowAttributes = { eventMask: masks.reduce((sum, mask) => sum | mask, 0) };
    send('ChangeWindowAttributes', [window, values]);
  }

  const connection: X11Connection = {
    root,
    keycodes: { first: min_keycode, last: max_keycode },
    closed,
    stream: client.stream,

    async atoms(names) {
      const entries = names.map(async (name) => {
        let atom = atomNumbers.get(name);
        if (!atom) {
          atom = request(client, 'InternAtom', [false, name]).then(Number);
          atomNumbers.set(name, atom);
        }
        return [name, await atom] as const;
      });
      return Object.fromEntries(await Promise.all(entries)) as Record<
        (typeof names)[number],
        number
      >;
    },
    atomName(atom) {
      let name = atomNames.get(atom);
      if (!name) {
        name = request(client, 'GetAtomName', [atom]).then(String);
        atomNames.set(atom, name);
      }
      return name;
    },

    // The package answers as `requests.ts` says; its own types end here.
    call: (name, ...args) => request(client, name, args) as Promise<never>,
    send: (name, ...args) => send(name, args),
    async extension(name) {
      const loaded = await new Promise<object>((resolve, reject) => {
        client.require(name, (error, extension) => {
          if (extension) resolve(extension);
          else reject(errorFrom(name, error));
        });
      });
      return {
        call: (requestName, ...args) =>
          request(
            loaded,
            requestName,
            args,
            !unansweredExtensionRequests.has(requestName),
          ) as Promise<never>,
      };
    },
    allocateId: () => client.AllocID(),

    async getProperty(window, property) {
      const args = [0, window, property, 0, 0, maximumPropertyLength];
      const value = (await request(client, 'GetProperty', args)) as X11Property;
      return value.type === 0 ? undefined : value;
    },
    async getNumbers(window, property) {
      const value = await connection.getProperty(window, property);
      if (value?.format !== 32) return [];
      const count = value.data.length / 4;
      return Array.from({ length: count }, (_, index) => value.data.readUInt32LE(index * 4));
    },
    setNumbers: (window, property, type, values) =>
      send('ChangeProperty', [0, window, property, type, 32, values]),
    setBytes: (window, property, type, bytes) =>
      send('ChangeProperty', [0, window, property, type, 8, Buffer.from(bytes)]),

    messageToManager(window, type, data) {
      const { substructureNotify, substructureRedirect } = x11EventMasks;
      send('SendEvent', [
        root,
        0,
        substructureNotify | substructureRedirect,
        { name: 'ClientMessage', format: 32, wid: window, message_type: type, data },
      ]);
    },

    listen(window, mask, listener) {
      const entry = { mask, listener };
      const entries = listeners.get(window) ?? new Set();
      listeners.set(window, entries.add(entry));
      if (mask !== 0) updateSelection(window);
      return () => {
        if (!entries.delete(entry)) return;
        if (mask !== 0) updateSelection(window);
        if (entries.size === 0 && listeners.get(window) === entries) listeners.delete(window);
      };
    },

    close() {
      if (!ended) client.terminate();
    },
  };
  return connection;
}

function connect(display: string) {
  return new Promise<import('x11').Display & { client: Client }>((resolve, reject) => {
    // Shared memory is of use only to who draws, and its set-up reaches into Node's inside.
    const client = x11.createClient({ display, shm: false }, (error, opened) => {
      if (opened) resolve(opened);
      else reject(errorFrom(`Connecting to the display ${display}`, error));
    });
    client.on('error', reject);
  });
}

/** The window whose selection brought the event to us. */
function receiverOf(event: X11Event): number {
  const { owner, requestor, parent, root } = event;
  const receiver =
    event.event ??
    (event.name === 'CreateNotify' || event.name.endsWith('Request') ? parent : undefined) ??
    event.wid ??
    owner ??
    requestor ??
    root;
  return typeof receiver === 'number' ? receiver : 0;
}

function errorFrom(request: string, error: unknown): Error {
  if (error instanceof Error) {
    const code: unknown = Reflect.get(error, 'error');
    return typeof code === 'number' ? new X11Error(request, code, error.message) : error;
  }
  return new Error(`${request}: ${String(error)}`);
}
