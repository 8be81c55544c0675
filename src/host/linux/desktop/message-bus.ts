import { createClient, type MessageBus } from 'dbus-native';

/**
 * A connection to the session's or the system's D-Bus. Every call has a time limit, so a silent
 * service delays whoever asks it and never stops them.
 */
export interface Bus {
  /** The package's own connection, for exporting objects and owning names. */
  readonly native: MessageBus;
  /** Resolves when the bus has gone or `close` was called. */
  readonly closed: Promise<void>;
  /** Resolves to the answer's values. */
  call(method: BusMethod, timeoutMs?: number): Promise<readonly unknown[]>;
  /** Whether a program has the name now. Doesn't start services. */
  hasOwner(name: string): Promise<boolean>;
  /** Calls back with the signal's values. Resolves once it is in force, to what ends it. */
  listen(signal: BusSignal, listener: (...values: unknown[]) => void): Promise<() => void>;
  close(): Promise<void>;
}

export interface BusMethod {
  service: string;
  path: string;
  interface: string;
  member: string;
  /** Types of the arguments, as the bus writes them. */
  signature?: string;
  body?: readonly unknown[];
}

export interface BusSignal {
  service: string;
  path: string;
  interface: string;
  member: string;
}

/** Enough for a service that the call starts first, on a busy machine. */
const callTimeoutMs = 5_000;
/** We try only once, and everything starts at the same time when the user logs in. */
const connectTimeoutMs = 15_000;

/** Resolves to undefined when there is no bus or it doesn't answer in time. */
export async function connectToBus(
  address: string | undefined,
  timeoutMs = connectTimeoutMs,
): Promise<Bus | undefined> {
  if (!address) return undefined;
  let native: MessageBus;
  try {
    native = createClient({ busAddress: address, timeout: timeoutMs });
  } catch {
    // An address of a kind that isn't for us, such as an abstract one of another system.
    return undefined;
  }
  const { connection } = native;
  const closed = new Promise<void>((resolve) => connection.once('close', () => resolve()));
  // Unheard, either would end the process: the first when the bus goes away, the second when a
  // peer calls something that isn't there.
  connection.on('error', () => undefined);
  connection.on('handlerError', () => undefined);
  const impatience = setTimeout(() => connection.stream.destroy(), timeoutMs);
  try {
    await native.getId();
  } catch {
    connection.stream.destroy();
    return undefined;
  } finally {
    clearTimeout(impatience);
  }

  const bus: Bus = {
    native,
    closed,
    async call({ service, body = [], ...method }, timeout = callTimeoutMs) {
      const message = { destination: service, ...method, body: [...body] };
      return new Promise((resolve, reject) => {
        native.invoke(message, { timeout }, (error, ...values) => {
          if (error) reject(error);
          else resolve(values);
        });
      });
    },
    hasOwner: (name) => native.nameHasOwner(name).then(Boolean),
    async listen(signal, listener) {
      const rule = Object.entries({
        type: 'signal',
        sender: signal.service,
        ...withoutService(signal),
      })
        .map(([key, value]) => `${key}='${value}'`)
        .join(',');
      const event = native.mangle(signal.path, signal.interface, signal.member);
      const deliver = (values: unknown[] | undefined) => listener(...(values ?? []));
      native.signals.on(event, deliver);
      const subscription = await native.watch(rule);
      return () => {
        native.signals.off(event, deliver);
        subscription.remove().catch(() => undefined);
      };
    },
    close: () => native.close(),
  };
  return bus;
}

/** Address of the user's session bus. */
export function sessionBusAddress(environment: NodeJS.ProcessEnv): string | undefined {
  const { DBUS_SESSION_BUS_ADDRESS: address, XDG_RUNTIME_DIR: folder } = environment;
  return address || (folder ? `unix:path=${folder}/bus` : undefined);
}

export function systemBusAddress(environment: NodeJS.ProcessEnv): string {
  return environment.DBUS_SYSTEM_BUS_ADDRESS || 'unix:path=/run/dbus/system_bus_socket';
}

function withoutService({ path, interface: name, member }: BusSignal) {
  return { path, interface: name, member };
}
