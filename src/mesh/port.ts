import { normalize } from './messages.ts';

/**
 * One end of a link between two threads, processes or windows: a `MessagePort`, here or in a page,
 * a `Worker`, or the host's port to a page. It delivers copies, in order.
 */
export type MeshPort = EmitterPort | EventTargetPort;

/** Ports of Node and of the host. */
export interface EmitterPort {
  /** Throws when the message holds what can't be copied, such as a function. */
  postMessage(message: unknown): void;
  on(event: 'message', listener: (message: unknown) => void): unknown;
  on(event: 'close', listener: () => void): unknown;
  off(event: 'message', listener: (message: unknown) => void): unknown;
  off(event: 'close', listener: () => void): unknown;
  start?(): void;
}

/** Ports of a page. Browsers don't tell yet when one closes. */
export interface EventTargetPort {
  postMessage(message: unknown): void;
  addEventListener(type: 'message' | 'close', listener: (event: Event) => void): void;
  removeEventListener(type: 'message' | 'close', listener: (event: Event) => void): void;
  start?(): void;
}

/** Starts the port and follows it until the returned function is called. */
export function followPort(
  port: MeshPort,
  received: (message: unknown) => void,
  closed: () => void = () => {},
): () => void {
  const listener = (event: unknown) => received(normalize(event));
  if ('on' in port) {
    port.on('message', listener);
    port.on('close', closed);
    port.start?.();
    return () => {
      port.off('message', listener);
      port.off('close', closed);
    };
  }
  port.addEventListener('message', listener);
  port.addEventListener('close', closed);
  port.start?.();
  return () => {
    port.removeEventListener('message', listener);
    port.removeEventListener('close', closed);
  };
}
