import type { WebSocket } from 'ws';
import { createPortPair, type MeshPort } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('main/extension-bridge');

/** A port for the mesh that speaks through the socket: each message is a text frame of JSON. */
export function bridgeSocket(socket: WebSocket): MeshPort {
  const [near, far] = createPortPair();
  socket.on('message', (data, isBinary) => {
    if (isBinary) return;
    try {
      near.postMessage(JSON.parse(String(data)));
    } catch {
      // Without the error: it quotes the frame, which may be about what the user looks at.
      log.errorRemoteNoPii('Failed to parse Server WebSocket message');
    }
  });
  near.addEventListener('message', (event) => {
    if (!(event instanceof MessageEvent)) return;
    try {
      socket.send(JSON.stringify(event.data));
    } catch (error) {
      log.errorRemoteNoPii('Failed to serialize Server WebSocket message', error);
    }
  });
  near.start();
  socket.on('close', () => near.close());
  return far;
}
