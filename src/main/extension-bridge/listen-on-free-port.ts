import { once } from 'node:events';
import { WebSocketServer } from 'ws';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { listeningAddress } from './validate-connection.ts';

export interface ListeningServer {
  server: WebSocketServer;
  port: number;
}

const log = tagged('main/extension-bridge');

/** Listens on the first free port of those that the extension tries. Undefined when all are taken. */
export async function listenOnFreePort(): Promise<ListeningServer | undefined> {
  const { extensionFirstPort, extensionLastPort } = buildSettings;
  for (let port = extensionFirstPort; port <= extensionLastPort; port += 1) {
    const server = new WebSocketServer({ host: listeningAddress, port });
    try {
      await once(server, 'listening');
      log.infoRemoteNoPii(`WebSocketServer successfully created on port ${port}`);
      return { server, port };
    } catch {
      log.infoLocal(`Port ${port} is unavailable, trying next port`);
    }
  }
  log.errorRemoteNoPii('WebSocketServer creation failed on all available ports');
  return undefined;
}
