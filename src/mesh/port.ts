/**
 * One end of a link between two threads, processes or windows: a `MessagePort`, here or in a page,
 * a `Worker`, or the host's port to a page. It delivers copies, in order.
 */
export type MeshPort = EmitterPort | EventTargetPort;

/** Ports of Node and of the host. */
export interface EmitterPort {
  /** Throws when the message holds what can't be copied. */
  postMessage(message: unknown): void;
  on(event: 'message', listener: (message: unknown) => void): unknown;
  on(event: 'close', listener: () => void): unknown;
  off(event: 'message', listener: (message: unknown) => void): unknown;
  off(event: 'close', listener: () => void): unknown;
  start?(): void;
}

/** Ports of a page. */
export interface EventTargetPort {
  postMessage(message: unknown): void;
  addEventListener(type: 'message' | 'close', listener: (event: Event) => void): void;
  removeEventListener(type: 'message' | 'close', listener: (event: Event) => void): void;
  start?(): void;
}

export type PortPair = readonly [EmitterPort, EmitterPort];

/** Two linked ports within one thread, for tests and for what a node sends to itself. */
export function createPortPair(): PortPair {
  throw new Error('Not built yet');
}
