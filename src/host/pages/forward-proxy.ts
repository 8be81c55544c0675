import { type IncomingMessage, request, type ServerResponse } from 'node:http';
import { connect } from 'node:net';
import type { Duplex } from 'node:stream';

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
  target: { host: string; port: number },
  { opening = '', head }: { opening?: string; head: Uint8Array | string },
) {
  const outgoing = connect(target.port, target.host, () => {
    if (opening) socket.write(opening);
    if (head.length > 0) outgoing.write(head);
    socket.pipe(outgoing);
    outgoing.pipe(socket);
  });
  const end = () => {
    socket.destroy();
    outgoing.destroy();
  };
  for (const stream of [socket, outgoing]) stream.once('error', end).once('close', end);
}
