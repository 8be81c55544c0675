import { EventEmitter } from 'node:events';
import type { PagePort } from '../host.ts';

/**
 * The main process's end of a page's port. Like those of worker threads it keeps what arrives until
 * somebody listens, and tells of its end once, after the last message.
 */
export function createPagePort(page: { post(message: unknown): void; close(): void }) {
  const events = new EventEmitter().setMaxListeners(0);
  const arrived: ({ message: unknown } | 'end')[] = [];
  let state: 'waiting' | 'started' | 'closed' = 'waiting';

  const deliver = () => {
    while (state === 'started') {
      const next = arrived.shift();
      if (next === undefined) return;
      if (next === 'end') end();
      else events.emit('message', next.message);
    }
  };
  const end = () => {
    state = 'closed';
    arrived.length = 0;
    // Later, as with other ports: whoever closes one is still at work.
    setImmediate(() => events.emit('close'));
  };

  const port: PagePort = {
    postMessage(message) {
      if (state !== 'closed') page.post(message);
    },
    on(event: 'message' | 'close', listener: (message?: unknown) => void) {
      events.on(event, listener);
      if (event === 'message') port.start();
    },
    off(event: 'message' | 'close', listener: (message?: unknown) => void) {
      events.off(event, listener);
    },
    start() {
      if (state !== 'waiting') return;
      state = 'started';
      setImmediate(deliver);
    },
    close() {
      if (state === 'closed') return;
      page.close();
      end();
    },
  };

  return {
    port,
    received(message: unknown) {
      if (state === 'closed') return;
      arrived.push({ message });
      deliver();
    },
    /** The page closed it or is gone. */
    ended() {
      if (state === 'waiting') end();
      else if (state === 'started') {
        arrived.push('end');
        deliver();
      }
    },
  };
}
