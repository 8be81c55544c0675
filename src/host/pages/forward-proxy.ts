import { type IncomingMessage, request, type ServerResponse } from 'node:http';
import { connect } from 'node:net';
import type { Duplex } from 'node:stream';
import { connect as connectSecurely } from 'node:tls';

/** Passes a request on to another server and its answer back. */
export function forwardRequest(incoming: IncomingMessage, response: ServerResponse, target: URL) {
  const { 'proxy-connection': _, ...headers } = incoming.headers;
  const outgoing = request(target, { method: incoming.method, headers }, (answer) => {
    response.writeHead(answer.statusCode ?? 502, answer.headers);
    answer.pipe(response);
    // The browser must not take half an answer for a whole one.
    answer.once('error', () => response.destroy());
  });
  outgoing.once('error', (error) => {
    if (response.headersSent) response.destroy();
    else response.writeHead(502, { 'content-type': 'text/plain' }).end(error.message);
  });
  response.once('close', () => outgoing.destroy());
  incoming.pipe(outgoing);
}

/**
 * Connects a socket to another server and passes everything on in both directions, beginning with
 * `opening` to the one who asked and `head` to the server.
 */
export function forwardSocket(
  socket: Duplex,
  { host, port, isSecure = false }: { host: string; port: number; isSecure?: boolean },
  { opening = '', head }: { opening?: string; head: Uint8Array | string },
) {
  const opened = () => {
    if (opening) socket.write(opening);
    if (head.length > 0) outgoing.write(head);
    socket.pipe(outgoing);
    outgoing.pipe(socket);
  };
  const outgoing = isSecure ? connectSecurely({ host, port }, opened) : connect(port, host, opened);
  const end = () => {
    socket.destroy();
    outgoing.destroy();
  };
  for (const stream of [socket, outgoing]) stream.once('error', end).once('close', end);
}

/** Has another proxy connect the socket to an address, "host:port". That one answers who asked. */
export function connectThrough(
  { protocol, hostname, port, username, password }: URL,
  socket: Duplex,
  { address, head }: { address: string; head: Buffer },
) {
  const isSecure = protocol === 'https:';
  const target = { host: hostname, port: Number(port || (isSecure ? 443 : 80)), isSecure };
  const credentials = [username, password].map(decodeURIComponent).join(':');
  const lines = [
    `CONNECT ${address} HTTP/1.1`,
    `host: ${address}`,
    ...(username
      ? [`proxy-authorization: Basic ${Buffer.from(credentials).toString('base64')}`]
      : []),
  ];
  const request = Buffer.from(`${lines.join('\r\n')}\r\n\r\n`);
  forwardSocket(socket, target, { head: Buffer.concat([request, head]) });
}
