import { type Observable, Subject } from 'rxjs';
import { ConnectionLostError } from './error-classes.ts';
import { builder, type Message, type Origin } from './messages.ts';

/** One end of the way between a service and a process that calls it. */
export interface Connection {
  /** The node at the other end. */
  readonly peer: string;
  /** Throws when the frame holds what can't be copied. */
  send(frame: unknown): void;
  /** What the other end sends, in order. Fails when its node leaves the mesh. */
  readonly frames$: Observable<unknown>;
}

interface OpenConnection extends Connection {
  readonly service: string;
  readonly frames$: Subject<unknown>;
}

/** The open connections of one node. */
export class Connections {
  private readonly identity: string;
  private readonly route: (message: Message<'relay'>) => void;
  /** By the side at the other end: both ends of a connection may live in one node. */
  private readonly open: Record<Origin, Map<string, OpenConnection>> = {
    service: new Map(),
    consumer: new Map(),
  };

  constructor(identity: string, route: (message: Message<'relay'>) => void) {
    this.identity = identity;
    this.route = route;
  }

  /** Opens our end, which is the side `origin`. Both ends know the connection by its context. */
  add(service: string, peer: string, context: string, origin: Origin): Connection {
    const connection: OpenConnection = {
      service,
      peer,
      frames$: new Subject(),
      send: (frame) => this.route(builder.relay(this.identity, peer, context, origin, frame)),
    };
    this.open[origin === 'service' ? 'consumer' : 'service'].set(context, connection);
    return connection;
  }

  receive({ payload: { context, origin, payload } }: Message<'relay'>): void {
    this.open[origin].get(context)?.frames$.next(payload);
  }

  /** Ends the connections to nodes that have left. */
  lose(peers: readonly string[]): void {
    for (const connections of Object.values(this.open)) {
      for (const [context, { peer, service, frames$ }] of connections) {
        if (!peers.includes(peer)) continue;
        connections.delete(context);
        frames$.error(new ConnectionLostError(service));
      }
    }
  }
}
