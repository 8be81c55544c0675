import { Subject } from 'rxjs';
import type { WebSocket } from 'ws';
import type { PagePort } from '../host.ts';
import { type HostMessage, type PageMessage, replacedCode } from './page-messages.ts';
import { createPagePort } from './page-port.ts';
import { createStructuredCodec } from './structured-codec.ts';

/** The host's end of the connection with a loaded page. */
export interface PageLink {
  /** What the page says, without what goes through its port. Completes when the page is gone. */
  readonly messages$: Subject<Exclude<PageMessage, PortMessage>>;
  readonly port$: Subject<PagePort>;
  send(message: HostMessage): void;
  /** Tells the page that another one has taken its place. */
  replace(): void;
}

type PortMessage = { kind: 'port' | 'port message' | 'port closed' };

const codec = createStructuredCodec();

export function createPageLink(socket: WebSocket): PageLink {
  const messages$ = new Subject<Exclude<PageMessage, PortMessage>>();
  const port$ = new Subject<PagePort>();
  let port: ReturnType<typeof createPagePort> | undefined;

  const send: (message: HostMessage) => void = codec.createSender((encoded) => {
    if (socket.readyState === socket.OPEN) socket.send(encoded);
  });
  const closePort = () => {
    port?.ended();
    port = undefined;
  };

  const receive = (message: PageMessage) => {
    switch (message.kind) {
      case 'port':
        closePort();
        port = createPagePort({
          post: (value) => send({ kind: 'port message', message: value }),
          close: () => send({ kind: 'port closed' }),
        });
        port$.next(port.port);
        break;
      case 'port message':
        port?.received(message.message);
        break;
      case 'port closed':
        closePort();
        break;
      default:
        messages$.next(message);
    }
  };
  socket.on('message', (data: Buffer, isBinary) => {
    const messages = codec.decodeAll(isBinary ? data : data.toString());
    for (const message of messages) receive(message as PageMessage);
  });
  // Such as a message that is too long. The socket closes by itself.
  socket.on('error', (error) => console.error('A page sent what cannot be read:', error));
  socket.once('close', () => {
    closePort();
    port$.complete();
    messages$.complete();
  });

  return { messages$, port$, send, replace: () => socket.close(replacedCode) };
}
