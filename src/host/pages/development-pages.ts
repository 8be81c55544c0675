import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Duplex } from 'node:stream';
import { forwardRequest, forwardSocket } from './forward-proxy.ts';

/** Pages from a server that builds them as they are asked for, and tells them what has changed. */
export class DevelopmentPages {
  readonly #server: URL;

  constructor(address: string) {
    this.#server = new URL(address);
  }

  /** `path` with its query. `changeHtml` gets the text of pages before they are sent. */
  async send(
    request: IncomingMessage,
    response: ServerResponse,
    path: string,
    changeHtml: (html: string) => string,
  ): Promise<void> {
    const target = new URL(path, this.#server);
    if (!target.pathname.endsWith('.html')) return forwardRequest(request, response, target);
    const page = await fetch(target);
    const type = page.headers.get('content-type') ?? 'text/html';
    response.writeHead(page.status, { 'content-type': type, 'cache-control': 'no-store' });
    response.end(changeHtml(await page.text()));
  }

  /** Connects a page's WebSocket, whose request was read already, with all that came behind it. */
  connect(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    const { hostname: host, port } = this.#server;
    const opening = Buffer.from(headText(request));
    forwardSocket(
      socket,
      { host, port: Number(port || 80) },
      { head: Buffer.concat([opening, head]) },
    );
  }
}

/** The head of a request as it came. */
function headText(request: IncomingMessage): string {
  const lines = [`${request.method} ${request.url} HTTP/1.1`];
  for (let index = 0; index < request.rawHeaders.length; index += 2) {
    lines.push(`${request.rawHeaders[index]}: ${request.rawHeaders[index + 1]}`);
  }
  return `${lines.join('\r\n')}\r\n\r\n`;
}
