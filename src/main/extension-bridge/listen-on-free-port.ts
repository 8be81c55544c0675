import { once } from 'node:events';
import { createServer, type Server } from 'node:http';
import type { Socket } from 'node:net';
import { t } from '#i18n/i18n.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { reportNonFatalError } from '#runtime/errors/report.ts';
import { isOwnListener } from '#runtime/local-connections.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { listeningAddress } from './validate-connection.ts';

export interface ListeningServer {
  server: Server;
  port: number;
  /** Connections that have become WebSockets are among them. */
  connections: ReadonlySet<Socket>;
}

/** Far more than browsers need. Without a limit, anybody on this machine could fill this process. */
const mostConnections = 50;

const log = tagged('main/extension-bridge');

/**
 * Listens on the first free port of those that the extension tries. Undefined when all are taken. The
 * extension shows its secret to whoever holds an earlier one, so the user learns when that is somebody
 * else.
 */
export async function listenOnFreePort(): Promise<ListeningServer | undefined> {
  const { extensionFirstPort, extensionLastPort } = buildSettings;
  let isTold = false;
  for (let port = extensionFirstPort; port <= extensionLastPort; port += 1) {
    const server = createServer((_, response) => response.writeHead(426).end());
    server.maxConnections = mostConnections;
    const connections = new Set<Socket>();
    server.on('connection', (connection) => {
      connections.add(connection);
      connection.once('close', () => connections.delete(connection));
    });
    server.listen(port, listeningAddress);
    try {
      await once(server, 'listening');
      log.infoRemoteNoPii(`WebSocketServer successfully created on port ${port}`);
      return { server, port, connections };
    } catch {
      log.infoLocal(`Port ${port} is unavailable, trying next port`);
      if (isTold || (await isOwnListener(port))) continue;
      isTold = true;
      const failure = new Error(`Another user of this machine holds the extension's port ${port}`);
      reportNonFatalError(failure, t('extension_port_taken'));
    }
  }
  log.errorRemoteNoPii('WebSocketServer creation failed on all available ports');
  return undefined;
}
