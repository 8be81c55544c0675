import type { IncomingMessage } from 'node:http';
import { gte, valid } from 'semver';
import { type WebSocket, WebSocketServer } from 'ws';
import { attachPort } from '#mesh/services.ts';
import { isOwnPeer } from '#runtime/local-connections.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { bridgeSocket } from './bridge-socket.ts';
import { getExtensionVersion, setExtensionVersion } from './extension-version.ts';
import { type ListeningServer, listenOnFreePort } from './listen-on-free-port.ts';
import type { NoncePair } from './nonce-pair.ts';
import { type ConnectionInfo, validateConnection } from './validate-connection.ts';

/** The first version of the extension whose service can be relied on. */
const firstIngestingVersion = '5.373.0';

const log = tagged('main/extension-bridge');

/**
 * Lets the browser extension of the signed-in user join the mesh. It can't be given a port, so it
 * connects to a local WebSocket. Once in, it may call every service: the checks before that are all
 * that stands between other programs and the user's data.
 */
export class ExtensionWebSocketBridge {
  readonly #obtainNonces: () => Promise<NoncePair | undefined>;
  /** What was asked for last: a new object each time, so that what was begun for another one ends. */
  #wanted: { enabled: boolean; uid: string | undefined } = { enabled: false, uid: undefined };
  #listening: ListeningServer | undefined;

  constructor(obtainNonces: () => Promise<NoncePair | undefined>) {
    this.#obtainNonces = obtainNonces;
  }

  /** Listens for the extension of this user, or for nobody. Asked for the same again, it does nothing. */
  async apply(enabled: boolean, uid: string | undefined): Promise<void> {
    if (enabled === this.#wanted.enabled && uid === this.#wanted.uid) return;
    const wanted = { enabled, uid };
    this.#wanted = wanted;
    if (this.#listening) close(this.#listening);
    this.#listening = undefined;
    if (!enabled || !uid) return;

    const listening = await listenOnFreePort();
    if (!listening) return;
    if (this.#wanted !== wanted) {
      close(listening);
      return;
    }
    this.#listening = listening;
    const admissions = new WeakMap<IncomingMessage, Admission>();
    const sockets = new WebSocketServer({
      server: listening.server,
      // Before that no frame is read: strangers could send long ones.
      verifyClient: ({ req: request }, answer) => {
        this.#check(request, uid).then(
          (admission) => {
            if (admission) admissions.set(request, admission);
            answer(admission !== undefined);
          },
          (error: unknown) => {
            log.errorRemoteNoPii('A connection of the extension could not be checked', error);
            answer(false);
          },
        );
      },
    });
    sockets.on('error', (error) => log.errorRemoteNoPii('WebSocketServer failed', error));
    sockets.on('connection', (socket, request) => {
      // Broken frames end the connection, not this process.
      socket.on('error', (error) => log.warnLocal('The extension sent a broken frame', error));
      const admission = admissions.get(request);
      // Meanwhile the user may have left, or another extension may have come.
      if (admission && this.#wanted === wanted && !getExtensionVersion()) admit(socket, admission);
      else socket.close();
    });
    // The extension can only show a nonce that is there before it connects.
    await this.#obtainNonces();
  }

  /** The port that it listens on. */
  get port(): number | undefined {
    return this.#listening?.port;
  }

  /** What the request is let in with, if it comes from the user's extension. */
  async #check(request: IncomingMessage, uid: string): Promise<Admission | undefined> {
    const { port } = this;
    if (port === undefined || getExtensionVersion()) return undefined;
    const { origin, host } = request.headers;
    const info = validateConnection(origin, host, request.url, port);
    if (info?.uid !== uid || !(await isOwnPeer(request.socket))) return undefined;
    const nonces = await this.#obtainNonces();
    return nonces?.client && info.nonce === nonces.client ? { info, nonces } : undefined;
  }
}

interface Admission {
  info: ConnectionInfo;
  nonces: NoncePair;
}

/** Makes the extension part of the mesh. */
function admit(socket: WebSocket, { info, nonces }: Admission): void {
  socket.send(nonces.server);
  const isExtension = info.surface === 'extension';
  if (isExtension) {
    setExtensionVersion(info.version);
    socket.on('close', () => setExtensionVersion(''));
  }
  const mayIngest = isExtension && isIngestingVersion(info.version);
  attachPort(bridgeSocket(socket), mayIngest ? ['extension-tab-ingestion'] : []);
}

function isIngestingVersion(version: string): boolean {
  return valid(version) !== null && gte(version, firstIngestingVersion);
}

/** At once: whoever is connected may not ask for anything more. */
function close({ server, connections }: ListeningServer): void {
  server.close();
  for (const connection of connections) connection.destroy();
}
