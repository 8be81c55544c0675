import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { Duplex } from 'node:stream';
import { setTimeout as wait } from 'node:timers/promises';
import { type WebSocket, WebSocketServer } from 'ws';
import { findProxyTo } from '#runtime/machine-proxy.ts';
import { isSameSecret } from '../is-same-secret.ts';
import { parseAllowedHosts } from './allowed-hosts.ts';
import { contentSecurityPolicy } from './content-security-policy.ts';
import { DevelopmentPages } from './development-pages.ts';
import { connectThrough, forwardRequest, forwardSocket } from './forward-proxy.ts';
import { listenOnLoopback, loopbackAddress } from './listen-on-loopback.ts';
import { sendNotice } from './notice-page.ts';
import { sendImage, sendPageFile } from './page-files.ts';
import { restartCode, returnAddress } from './page-messages.ts';
import { createVisitorReturn, type VisitorReturn } from './visitor-return.ts';

/**
 * Serves the pages, and is the only door of our browser to any network.
 *
 * It listens on loopback. Our browser uses it as its proxy, so that the pages live at an address
 * that is the same at every start, and with them what they store. Whoever comes needs the secret:
 * every user of the machine can reach loopback.
 *
 * The user's own browser comes by the port and a host name that nobody else knows: it shows its secret
 * to every port of a host, and others may listen there.
 */
export interface PageServer {
  readonly port: number;
  /** Where pages live in our own browser. */
  readonly origin: string;
  /** Where the host's own pages live, apart from the others: the browser zooms by address. */
  readonly hostOrigin: string;
  /** Our own browser needs it before it loads the first page. */
  readonly cookie: { readonly name: string; readonly value: string };
  /** An address for the user's own browser. It lets one browser in, which may open it again. */
  createEntryAddress(): string;
  /** See `HostApp.linkAddress`. */
  readonly linkAddress: string;
  /** Has pages in the user's own browser wait for the next run, which needs what this answers. */
  handOver(): Promise<VisitorReturn>;
  close(): Promise<void>;
}

export interface PageServerOptions {
  /** Of the application, as users read it. */
  name: string;
  pages: PageSource;
  /** Its files are found below `imagesAddress`. */
  imagesFolder: string;
  /** Hosts that pages may reach, see `parseAllowedHosts`. Pages wait until they are known. */
  allowedHosts: readonly string[] | Promise<readonly string[]>;
  /** The script that runs in a window's page before all others; undefined for unknown windows. */
  pageScript(windowId: number): Promise<string | undefined>;
  /** A page that the host makes itself, by its path below "/host/". */
  hostPage(path: string): string | undefined;
  /** The page that the user's own browser opens; undefined while there is no window yet. */
  entryPath(): string | undefined;
  /** A page has connected. `isEmbedded` is false in the user's own browser. */
  connected(windowId: number, socket: WebSocket, isEmbedded: boolean): void;
  /**
   * A page of ours was asked for without the secret, as our own browser does when the process has ended
   * that holds its sessions. Or it was somebody else; so this comes at most every `renewalIntervalMs`.
   */
  sessionMissing?(): void;
  /** A link of ours that the user's own browser has brought to `linkAddress`. */
  linkOpened?(link: string): void;
  /** Left by the run that this one follows: pages in the user's own browser go on here. */
  visitorReturn?: VisitorReturn | undefined;
}

/** A folder of built pages, or the address of a server that builds them as they are asked for. */
export type PageSource = { folder: string } | { developmentServer: string };

/** Path of the images that the application makes for its pages, such as icons of other programs. */
export const imagesAddress = '/host/images/';

const pageHost = 'app.localhost';
const ownHost = 'host.localhost';
const isInOwnBrowser = (host: string) => host === pageHost || host === ownHost;
const cookieName = 'vesk_session';
const renewalIntervalMs = 100;
/**
 * So many connections may be open that have not shown the secret. Every user of the machine could take
 * all that the system lets us have; our pages need a few dozen at most.
 */
const mostStrangers = 500;
/** Longest message of a page, in bytes. */
const maximumMessageLength = 512 * 1024 * 1024;
/** How long pages may take to hear that they are to wait, in milliseconds. */
const partingTimeMs = 1000;

export async function startPageServer(options: PageServerOptions): Promise<PageServer> {
  const secret = randomBytes(32).toString('base64url');
  /** Browsers look for all names below "localhost" on this machine, without asking anybody. */
  let visitorHost = `${randomBytes(16).toString('hex')}.localhost`;
  const entryKeys = new Set<string>();
  /** Pages in the user's own browser. */
  const visitors = new Set<WebSocket>();
  const sockets = new Set<Duplex>();
  const webSockets = new WebSocketServer({
    noServer: true,
    perMessageDeflate: false,
    maxPayload: maximumMessageLength,
  });
  const { name, pages } = options;
  const developmentPages =
    'developmentServer' in pages ? new DevelopmentPages(pages.developmentServer) : undefined;
  const access = Promise.resolve(options.allowedHosts).then((entries) => {
    const { allows, sources } = parseAllowedHosts(entries);
    const inlineScripts = developmentPages !== undefined;
    return { allows, policy: contentSecurityPolicy({ allowedSources: sources, inlineScripts }) };
  });
  // Each request gets the failure.
  access.catch(() => undefined);

  const server = createServer((request, response) => {
    answer(request, response).catch((error: unknown) => {
      if (response.headersSent) response.destroy();
      else refuse(response, error instanceof URIError ? 400 : 500, String(error));
    });
  });
  /** Connections that have not shown the secret, oldest first. */
  const strangers = new Set<Duplex>();
  server.on('connection', (socket) => {
    sockets.add(socket);
    strangers.add(socket);
    socket.once('close', () => {
      sockets.delete(socket);
      strangers.delete(socket);
    });
    const [oldest] = strangers;
    if (strangers.size > mostStrangers) oldest?.destroy();
  });

  async function answer(request: IncomingMessage, response: ServerResponse) {
    const { allows, policy } = await access;
    const target = targetOf(request);
    if (!target) return refuse(response, 400, 'Not an address');
    if (options.linkOpened && target.href.startsWith(linkAddress)) {
      // "…/link/vesk/path" stands for "vesk://path".
      options.linkOpened(target.href.slice(linkAddress.length).replace('/', '://'));
      const text = 'You can close this page.';
      return sendNotice(response, 200, { title: `Back to ${name}`, text });
    }
    if (!isOurs(target)) {
      const port = Number(target.port || 80);
      // Only a proxy's client names a host in the address itself.
      const isProxied = request.url?.startsWith('http://');
      if (isProxied && allows(target.hostname, port)) {
        return forwardRequest(request, response, target);
      }
      return refuse(response, 403, 'This host is not allowed');
    }

    // Only once there is a page to go on with: until then we may have to start again.
    if (target.pathname === returnAddress && returning && options.entryPath()) {
      response.writeHead(200, { ...plainText, 'cache-control': 'no-store' }).end(returning.proof);
      return;
    }
    const key = target.searchParams.get('key');
    const isKnown = isTrusted(request, target);
    if (target.pathname === '/' && (isKnown || (key !== null && entryKeys.has(key)))) {
      return enter(response, key);
    }
    if (!isKnown) {
      if (isInOwnBrowser(target.host)) tellOfMissingSession();
      return sendNotice(response, 403, {
        title: `This browser doesn’t know ${name} yet`,
        text: `Please open the address that was printed at the start. Each lets one browser in; start ${name} again for another.`,
      });
    }

    response.setHeader('content-security-policy', policy);
    response.setHeader('x-content-type-options', 'nosniff');
    response.setHeader('referrer-policy', 'no-referrer');
    response.setHeader('cross-origin-resource-policy', 'same-origin');
    if (target.pathname.startsWith(imagesAddress)) {
      return sendImage(response, options.imagesFolder, target.pathname.slice(imagesAddress.length));
    }
    if (target.pathname.startsWith('/host/')) return answerHostPath(response, target);

    const windowId = target.searchParams.get('window');
    const changeHtml = (html: string) => (windowId === null ? html : addScript(html, windowId));
    if ('folder' in pages) {
      return sendPageFile(response, pages.folder, target.pathname, changeHtml);
    }
    return developmentPages?.send(request, response, target.pathname + target.search, changeHtml);
  }

  let lastRenewal = Number.NEGATIVE_INFINITY;
  function tellOfMissingSession() {
    if (performance.now() - lastRenewal < renewalIntervalMs) return;
    lastRenewal = performance.now();
    options.sessionMissing?.();
  }

  /** Lets the user's own browser in, to stay until it or we end. */
  function enter(response: ServerResponse, key: string | null) {
    const path = options.entryPath();
    if (path === undefined) {
      response.setHeader('refresh', '1');
      return sendNotice(response, 503, {
        title: `${name} is starting`,
        text: 'One moment, please.',
      });
    }
    if (key !== null && entryKeys.delete(key)) {
      const cookie = `${cookieName}=${secret}; HttpOnly; SameSite=Strict; Path=/`;
      response.setHeader('set-cookie', cookie);
    }
    response.writeHead(303, { location: path, 'referrer-policy': 'no-referrer' }).end();
  }

  async function answerHostPath(response: ServerResponse, target: URL) {
    response.setHeader('cache-control', 'no-store');
    const path = target.pathname.slice('/host/'.length);
    const windowId = target.searchParams.get('window') ?? '';
    if (path === 'page.js') {
      const script = await options.pageScript(Number(windowId));
      if (script === undefined) return refuse(response, 404, 'No such window');
      response.setHeader('content-type', 'text/javascript; charset=utf-8');
      response.end(script);
      return;
    }
    const page = options.hostPage(path);
    if (page === undefined) return refuse(response, 404, 'No such page');
    response.setHeader('content-type', 'text/html; charset=utf-8');
    response.end(windowId ? addScript(page, windowId) : page);
  }

  // A proxy's client asks for a connection to speak through it: for WebSockets and for https.
  server.on('connect', async (request: IncomingMessage, socket: Duplex, head: Buffer) => {
    socket.once('error', () => socket.destroy());
    const { allows } = await access.catch(() => parseAllowedHosts([]));
    const target = URL.parse(`http://${request.url}`);
    const port = Number(target?.port || 80);
    if (target && isInOwnBrowser(target.hostname) && port === 80) {
      socket.write('HTTP/1.1 200 OK\r\n\r\n');
      if (head.length > 0) socket.unshift(head);
      server.emit('connection', socket);
    } else if (target && allows(target.hostname, port)) {
      const host = target.hostname.replace(/^\[|\]$/g, '');
      const proxy = findProxyTo(host, port);
      if (proxy) connectThrough(proxy, socket, { address: `${target.hostname}:${port}`, head });
      else forwardSocket(socket, { host, port }, { opening: 'HTTP/1.1 200 OK\r\n\r\n', head });
    } else refuseSocket(socket, '403 Forbidden');
  });

  server.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) => {
    socket.once('error', () => socket.destroy());
    const target = targetOf(request);
    if (!target || !isOurs(target) || !request.headers.origin || !isTrusted(request, target)) {
      refuseSocket(socket, '403 Forbidden');
    } else if (target.pathname === '/host/link') {
      const windowId = Number(target.searchParams.get('window'));
      webSockets.handleUpgrade(request, socket, head, (webSocket) => {
        const isEmbedded = isInOwnBrowser(target.hostname);
        if (!isEmbedded) {
          visitors.add(webSocket);
          webSocket.once('close', () => visitors.delete(webSocket));
        }
        options.connected(windowId, webSocket, isEmbedded);
      });
    } else if (developmentPages) developmentPages.connect(request, socket, head);
    else refuseSocket(socket, '404 Not Found');
  });

  /** Other names that lead here would let foreign pages call us as if they were ours. */
  function isOurs(target: URL) {
    return isInOwnBrowser(target.host) || target.host === `${visitorHost}:${port}`;
  }

  function isTrusted(request: IncomingMessage, target: URL) {
    const { origin } = request.headers;
    if (origin !== undefined && origin !== target.origin) return false;
    const cookies = (request.headers.cookie ?? '').split(/; */);
    const isKnown = cookies.some((cookie) => isSameSecret(cookie, `${cookieName}=${secret}`));
    if (isKnown) strangers.delete(request.socket);
    return isKnown;
  }

  const { port, close } = await listenOnLoopback(server, options.visitorReturn?.port);
  /** Undefined where somebody else has taken the port: whoever waits there is not to find us by it. */
  const returning = options.visitorReturn?.port === port ? options.visitorReturn : undefined;
  if (returning) {
    visitorHost = returning.host;
    entryKeys.add(returning.key);
  }
  const linkAddress = `http://${loopbackAddress}:${port}/link/`;

  return {
    port,
    origin: `http://${pageHost}`,
    hostOrigin: `http://${ownHost}`,
    cookie: { name: cookieName, value: secret },
    linkAddress,
    createEntryAddress() {
      const key = randomBytes(16).toString('base64url');
      entryKeys.add(key);
      return `http://${visitorHost}:${port}/?key=${key}`;
    },
    async handOver() {
      // A page that still waits knows the old ones.
      const isAwaited = returning && entryKeys.has(returning.key);
      const next = isAwaited ? returning : createVisitorReturn(port, visitorHost);
      const parting = [...visitors].map((visitor) => {
        visitor.close(restartCode, `${next.proof} ${next.key}`);
        return once(visitor, 'close');
      });
      await Promise.race([Promise.allSettled(parting), wait(partingTimeMs)]);
      return next;
    },
    async close() {
      const closed = close();
      for (const socket of sockets) socket.destroy();
      await closed;
    },
  };
}

/** The address that is asked for, with the host as the client names it. */
function targetOf(request: IncomingMessage): URL | undefined {
  const { url = '', headers } = request;
  const address = url.startsWith('http://') ? url : `http://${headers.host}${url}`;
  return URL.parse(address) ?? undefined;
}

const plainText = { 'content-type': 'text/plain; charset=utf-8', connection: 'close' };

/** Ends the connection as well, whatever is still being sent there. */
function refuse(response: ServerResponse, status: number, reason: string) {
  response.writeHead(status, plainText).end(reason);
}

function refuseSocket(socket: Duplex, status: string) {
  socket.end(`HTTP/1.1 ${status}\r\nconnection: close\r\n\r\n`, () => socket.destroy());
}

/** Before every other script of the page. */
function addScript(html: string, windowId: string) {
  const tag = `<script src="/host/page.js?window=${encodeURIComponent(windowId)}"></script>`;
  const place = /<head(\s[^>]*)?>/i;
  return place.test(html) ? html.replace(place, (head) => head + tag) : tag + html;
}
