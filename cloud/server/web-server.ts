import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { Socket } from 'node:net';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { ReadableStream } from 'node:stream/web';
import { isOwnPeer } from '#runtime/local-connections.ts';

export interface WebServer {
  /** "http://127.0.0.1:4000" */
  readonly origin: string;
  /** Requests that wait for an answer or for the rest of it. */
  readonly openRequests: number;
  /** Cuts every connection. */
  close(): Promise<void>;
}

/** Bytes; more than any file that the sample workspace holds. */
const longestBody = 256 * 1024 * 1024;

/** The signal tells that the caller hung up. */
type Answer = (request: Request, signal: AbortSignal) => Promise<Response>;

/**
 * An HTTP server on this machine's loopback address, for programs of this user. Others of the machine can
 * reach it, too, and whoever is answered may sign in as anybody.
 *
 * @param port 0 for one that is free.
 */
export async function startWebServer(port: number, answer: Answer): Promise<WebServer> {
  let openRequests = 0;
  const peers = new WeakMap<Socket, Promise<boolean>>();
  const isKnown = (socket: Socket) => {
    const isOwn = peers.get(socket) ?? isOwnPeer(socket);
    peers.set(socket, isOwn);
    return isOwn;
  };
  const server = createServer(async (incoming, outgoing) => {
    openRequests += 1;
    try {
      if (await isKnown(incoming.socket)) await respond(incoming, outgoing);
      else outgoing.destroy();
    } catch {
      // The caller is gone, or the answer broke off: either way nobody is left to tell.
      outgoing.destroy();
    } finally {
      openRequests -= 1;
    }
  });
  // Longer than clients keep a connection that they don't use, or they would now and then send a
  // request into one that closes at that moment.
  server.keepAliveTimeout = 120_000;
  server.listen({ port, host: '127.0.0.1', backlog: 2048 });
  await once(server, 'listening');
  const address = server.address();
  if (!address || typeof address === 'string') throw new Error('The server has no port');
  const origin = `http://127.0.0.1:${address.port}`;

  return {
    origin,
    get openRequests() {
      return openRequests;
    },
    async close() {
      const closed = once(server, 'close');
      server.close();
      server.closeAllConnections();
      await closed;
    },
  };

  async function respond(incoming: IncomingMessage, outgoing: ServerResponse): Promise<void> {
    const hangUp = new AbortController();
    outgoing.once('close', () => hangUp.abort());
    const response = await answer(await toWebRequest(incoming, origin), hangUp.signal);
    outgoing.writeHead(response.status, [...response.headers].flat());
    if (!response.body || incoming.method === 'HEAD') {
      outgoing.end();
      await response.body?.cancel();
      return;
    }
    outgoing.flushHeaders();
    // Node and the browser declare the same stream differently.
    await pipeline(Readable.fromWeb(response.body as ReadableStream), outgoing);
  }
}

async function toWebRequest(incoming: IncomingMessage, origin: string): Promise<Request> {
  const { method = 'GET', url = '/', headersDistinct } = incoming;
  const headers = new Headers();
  for (const [name, values = []] of Object.entries(headersDistinct)) {
    for (const value of values) headers.append(name, value);
  }
  const hasBody = method !== 'GET' && method !== 'HEAD';
  const body = hasBody ? await readBody(incoming) : undefined;
  return new Request(`${origin}${url.startsWith('/') ? url : '/'}`, { method, headers, body });
}

async function readBody(incoming: IncomingMessage): Promise<Uint8Array<ArrayBuffer>> {
  const chunks: Uint8Array[] = [];
  let length = 0;
  for await (const chunk of incoming) {
    length += chunk.length;
    if (length > longestBody) throw new Error('The request is too long');
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}
