import { once } from 'node:events';
import type { Server } from 'node:http';
import { type AddressInfo, createServer } from 'node:net';

/** The address of this machine that every one has. */
export const loopbackAddress = '127.0.0.1';
const otherAddress = '::1';

export interface LoopbackPort {
  readonly port: number;
  /** Ends when all connections have. */
  close(): Promise<void>;
}

/**
 * Lets a server have the same free port at both loopback addresses. Browsers try both: somebody else at
 * the other one would get what is meant for us.
 *
 * @param wanted the port to have if nobody else has it.
 */
export async function listenOnLoopback(server: Server, wanted = 0): Promise<LoopbackPort> {
  const other = createServer((socket) => server.emit('connection', socket));
  const close = async () => {
    const closed = once(server, 'close');
    server.close();
    other.close();
    await closed;
  };
  for (let asked = wanted; ; asked = 0) {
    server.listen(asked, loopbackAddress);
    try {
      await once(server, 'listening');
    } catch (error) {
      if (asked === 0) throw error;
      continue;
    }
    const { port } = server.address() as AddressInfo;
    try {
      other.listen(port, otherAddress);
      await once(other, 'listening');
    } catch (error) {
      // Any other failure means that this machine doesn't have that address.
      if (error instanceof Error && Reflect.get(error, 'code') === 'EADDRINUSE') {
        server.close();
        await once(server, 'close');
        continue;
      }
    }
    return { port, close };
  }
}
