import { Subject } from 'rxjs';
import {
  builder,
  type DiscoveryMessage,
  hasValidMessage,
  hasValidPayload,
  INVALID_MESSAGE_LOG,
  type Message,
  type NodeMap,
} from './messages.ts';
import { type NodeEntry, NodeTable } from './node-table.ts';
import { followPort, type MeshPort } from './port.ts';
import { createPortPair } from './port-pair.ts';

/** Admits the offers of all services. */
export const WILDCARD_FILTER = Symbol('every service');

/** Which services may be offered through a link. It never limits which ones are called. */
export type ServiceFilter = typeof WILDCARD_FILTER | readonly string[];

/** What travels from node to node until it reaches its destination. */
export type Traffic = Message<'request'> | Message<'response'> | Message<'relay'>;

export interface DiscoveryHooks {
  readonly profilerHooks?: ProfilerHooks;
  readonly invalidMessageLogger?: (text: string) => void;
}

export interface ProfilerHooks {
  /** Gets the live maps of the node. */
  initializeWithDiscoveryState(state: {
    identity: string;
    nodes: ReadonlyMap<string, Readonly<NodeEntry>>;
    neighbors: ReadonlyMap<string, MeshPort>;
  }): void;
  /** Called after the step that posted the message. */
  recordOutgoingMessage(message: DiscoveryMessage, target: string): void;
  notifyIdentityReceived(id: string): void;
}

interface Link {
  readonly port: MeshPort;
  readonly filter: ServiceFilter;
  /** Known once the far end has introduced itself; until then nothing else of it counts. */
  id?: string;
  stop?: () => void;
}

/**
 * The links of one node. They tell it who is in the mesh and what everybody offers, and carry
 * traffic to its destination by way of the neighbours.
 */
export abstract class MeshRouter {
  readonly identity: string;
  protected readonly table: NodeTable;
  protected readonly offers$ = new Subject<void>();
  protected readonly removed$ = new Subject<string>();
  private readonly links = new Map<MeshPort, Link>();
  /** Ports by node id. The first leads back here, so that a node gets copies from itself, too. */
  private readonly neighbors: Map<string, MeshPort>;
  private hooks: DiscoveryHooks = {};

  constructor(identity: string = crypto.randomUUID()) {
    this.identity = identity;
    this.table = new NodeTable(identity);
    const [identityPeer, localContextPort] = createPortPair();
    this.neighbors = new Map([[identity, identityPeer]]);
    const self: Link = { port: localContextPort, filter: WILDCARD_FILTER, id: identity };
    followPort(localContextPort, (message) => this.receive(message, self));
  }

  /** Traffic has reached its destination, this node. */
  protected abstract deliver(message: Traffic): void;
  /** Nodes have left, with all that was reached through them. */
  protected abstract lose(nodes: readonly string[]): void;

  /** Links this node with the one at the other end of the port, until the port closes. */
  listen(port: MeshPort, filter: ServiceFilter = WILDCARD_FILTER): void {
    if (this.links.has(port)) return;
    const link: Link = { port, filter };
    this.links.set(port, link);
    link.stop = followPort(
      port,
      (message) => this.receive(message, link),
      () => this.unlisten(port),
    );
    this.post(builder.identity(this.identity, this.nmap()), port, 'pending-peer');
  }

  unlisten(port: MeshPort): void {
    const link = this.links.get(port);
    this.links.delete(port);
    link?.stop?.();
    if (link?.id === undefined) return;
    this.neighbors.delete(link.id);
    this.removeNode(link.id, link.id);
  }

  /** Calls back with the id of each node that left the mesh. Returns what ends it. */
  onNodeRemoved(callback: (id: string) => void): () => void {
    const subscription = this.removed$.subscribe(callback);
    return () => subscription.unsubscribe();
  }

  setHooks(hooks: DiscoveryHooks): void {
    this.hooks = hooks;
    this.initializeProfilerState();
  }

  getHooks(): DiscoveryHooks {
    return this.hooks;
  }

  /** Hears of every message that is dropped because nobody can make sense of it. */
  setInvalidMessageLogger(invalidMessageLogger: (text: string) => void): void {
    this.setHooks({ ...this.hooks, invalidMessageLogger });
  }

  /** Leaves the mesh for good. */
  shutdown(): void {
    for (const { stop } of this.links.values()) stop?.();
    const nodes = [...this.table.nodes.keys()];
    for (const known of [this.links, this.neighbors, this.table.nodes]) known.clear();
    this.lose(nodes);
  }

  /** Posts the message to the next node on its way. Throws when it holds what can't be copied. */
  protected route(message: Traffic): void {
    const next = this.table.nodes.get(message.payload.destination)?.next;
    const port = next && this.neighbors.get(next);
    if (port) {
      this.post(message, port, next);
    } else if (message.type === 'request') {
      const { id, source, destination } = message.payload;
      this.route(builder.serviceConnectionResponse(destination, source, id));
    }
  }

  /** A node offers services, according to `from`. Says whether that was new. */
  protected addServices(id: string, services: readonly string[], from: string): boolean {
    const hasGrown = this.table.addServices(id, services, from);
    if (hasGrown) this.offers$.next();
    return hasGrown;
  }

  /** A node no longer offers a service, according to `from` or to what this node found out. */
  protected removeService(
    id: string,
    service: string,
    from = this.table.nodes.get(id)?.next,
  ): void {
    if (!from || !this.table.removeService(id, service, from)) return;
    this.broadcast(builder.removeService(id, service), from);
  }

  /** Tells all neighbours, except the one that the news came from: it would come back as old news. */
  protected broadcast(message: DiscoveryMessage, from?: string): void {
    for (const { port, id } of this.links.values()) {
      if (id === undefined || id !== from) this.post(message, port, id ?? 'unknown');
    }
  }

  private receive(message: unknown, link: Link): void {
    if (!this.filterValidMessage(message)) return;
    if (message.type === 'identity') {
      this.meet(message.payload, link);
    } else if (link.id !== undefined) {
      this.handle(message, link.id, link.filter);
    }
  }

  private filterValidMessage(message: unknown): message is DiscoveryMessage {
    if (hasValidMessage(message) && hasValidPayload(message)) return true;
    this.hooks.invalidMessageLogger?.(INVALID_MESSAGE_LOG);
    return false;
  }

  /** A neighbour introduces itself and tells what it knows, for the first time or again. */
  private meet({ id, nodes }: Message<'identity'>['payload'], link: Link): void {
    // With the id of another node it would get that one's traffic.
    const isTaken = this.neighbors.has(id) && this.neighbors.get(id) !== link.port;
    if (isTaken || (link.id !== undefined && link.id !== id)) {
      this.hooks.invalidMessageLogger?.(INVALID_MESSAGE_LOG);
      return;
    }
    link.id = id;
    this.neighbors.set(id, link.port);
    this.hooks.profilerHooks?.notifyIdentityReceived(id);

    let hasNews = false;
    for (const [node, { distance, services }] of Object.entries(nodes)) {
      const route = this.table.addRoute(node, distance + 1, id);
      const hasGrown = this.addServices(node, filterServicesByPeer(link.filter, services), id);
      if (route === 'new') this.broadcast(builder.addNode(node, distance + 1), id);
      hasNews ||= hasGrown || route !== undefined;
    }
    if (!hasNews) return;
    for (const other of this.links.values()) {
      if (other === link) continue;
      const message = builder.identity(this.identity, this.nmap(other.id));
      this.post(message, other.port, other.id ?? 'unknown');
    }
  }

  private handle(
    message: Exclude<DiscoveryMessage, Message<'identity'>>,
    from: string,
    filter: ServiceFilter,
  ): void {
    switch (message.type) {
      case 'add-node': {
        const { id, distance } = message.payload;
        const route = this.table.addRoute(id, distance + 1, from);
        if (route) this.broadcast(builder.addNode(id, distance + 1), from);
        return;
      }
      case 'remove-node':
        this.removeNode(message.payload.id, from);
        return;
      case 'add-service': {
        const { id, service } = message.payload;
        if (this.addServices(id, filterServicesByPeer(filter, [service]), from))
          this.broadcast(message, from);
        return;
      }
      case 'remove-service': {
        const { id, service } = message.payload;
        for (const name of filterServicesByPeer(filter, [service]))
          this.removeService(id, name, from);
        return;
      }
      default:
        if (message.payload.destination === this.identity) this.deliver(message);
        else this.forward(message);
    }
  }

  private forward(message: Traffic): void {
    try {
      this.route(message);
    } catch {
      // Ports differ a little in what they can carry. That mustn't end the process between them.
      this.hooks.invalidMessageLogger?.(INVALID_MESSAGE_LOG);
    }
  }

  private removeNode(id: string, from: string): void {
    const gone = this.table.remove(id, from);
    for (const node of gone) {
      this.broadcast(builder.removeNode(node), from);
      this.removed$.next(node);
    }
    this.lose(gone);
  }

  /**
   * What this node tells a neighbour of the mesh. Nodes that are reached through that neighbour are
   * left out: it knows them better, and would take them for living after they have left.
   */
  private nmap(neighbour?: string): NodeMap {
    const nodes = [...this.table.nodes].filter(([, { next }]) => next !== neighbour);
    return Object.fromEntries(
      nodes.map(([id, { distance, services }]) => [id, { distance, services }]),
    );
  }

  private post(message: DiscoveryMessage, port: MeshPort, target: string): void {
    port.postMessage(message);
    this.profileOutgoingMessage(message, target);
  }

  private initializeProfilerState(): void {
    const { identity, neighbors, table, hooks } = this;
    hooks.profilerHooks?.initializeWithDiscoveryState({ identity, nodes: table.nodes, neighbors });
  }

  private profileOutgoingMessage(message: DiscoveryMessage, target: string): void {
    const { profilerHooks } = this.hooks;
    if (profilerHooks) queueMicrotask(() => profilerHooks.recordOutgoingMessage(message, target));
  }
}

function filterServicesByPeer(
  filter: ServiceFilter,
  services: readonly string[],
): readonly string[] {
  if (filter === WILDCARD_FILTER) return services;
  return services.filter((service) => filter.includes(service));
}
