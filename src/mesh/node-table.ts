/** What a node knows of another one, and of itself. */
export interface NodeEntry {
  /** Hops from here; 0 for the node itself. */
  distance: number;
  /** The neighbour on the way there. */
  next: string;
  services: readonly string[];
}

/**
 * News of a node that has left can chase the news of its leaving round a circle of links. Each
 * round makes the distance grow, so this ends it. Our own links form a star, two hops across.
 */
const MAX_DISTANCE = 16;

/**
 * Every node of the mesh, the shortest way to it and its services. Only the neighbour on that way is
 * believed about a node's services and its leaving: any other may tell old news, or lies.
 * The order is that in which nodes were learned; the last one that offers a service owns it.
 */
export class NodeTable {
  readonly nodes: Map<string, NodeEntry>;
  private readonly self: string;

  constructor(self: string) {
    this.self = self;
    this.nodes = new Map([[self, { distance: 0, next: self, services: [] }]]);
  }

  /** Takes the way through `neighbour` if there was none or only a longer one. */
  addRoute(id: string, distance: number, neighbour: string): 'new' | 'shorter' | undefined {
    const known = this.nodes.get(id);
    if (id === this.self || distance > MAX_DISTANCE) return undefined;
    if (known && known.distance <= distance) return undefined;
    this.nodes.set(id, { distance, next: neighbour, services: known?.services ?? [] });
    return known ? 'shorter' : 'new';
  }

  /** Says whether any service was new. */
  addServices(id: string, services: readonly string[], neighbour: string): boolean {
    const known = this.nodes.get(id);
    if (known?.next !== neighbour) return false;
    const all = new Set([...known.services, ...services]);
    if (all.size === known.services.length) return false;
    known.services = [...all];
    return true;
  }

  removeService(id: string, service: string, neighbour: string): boolean {
    const known = this.nodes.get(id);
    if (known?.next !== neighbour || !known.services.includes(service)) return false;
    known.services = known.services.filter((other) => other !== service);
    return true;
  }

  /** Forgets a node and all that was reached through it, on the word of `neighbour`. */
  remove(id: string, neighbour: string): string[] {
    if (id !== neighbour && this.nodes.get(id)?.next !== neighbour) return [];
    const gone = [...this.nodes].filter(([other, { next }]) => other === id || next === id);
    for (const [other] of gone) this.nodes.delete(other);
    return gone.map(([other]) => other);
  }

  owner(service: string): string | undefined {
    let owner: string | undefined;
    for (const [id, { services }] of this.nodes) if (services.includes(service)) owner = id;
    return owner;
  }
}
