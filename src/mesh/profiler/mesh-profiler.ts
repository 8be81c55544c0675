import type { DiscoveryMessage, MessageType } from '../messages.ts';
import type { DiscoveryInstance } from '../node.ts';
import type { MeshPort } from '../port.ts';
import type { ProfilerHooks } from '../router.ts';
import { runtime } from '../services.ts';
import {
  type DetailedRecord,
  type MethodCallRecord,
  TrafficStatistics,
} from './traffic-statistics.ts';

export type { DetailedRecord, MethodCallRecord } from './traffic-statistics.ts';

export interface ProfilerStats {
  summary: Record<MessageType, number>;
  /** In the order in which they were first seen, like the calls. */
  detailed: DetailedRecord[];
  methodCalls: MethodCallRecord[];
  /** Names by node id. */
  nodeNames: Record<string, string>;
  totalMessages: number;
  elapsedMs: number;
}

export interface MeshTopology {
  localNodeId: string;
  localNodeName: string;
  /** The nodes with the most services first. */
  nodes: MeshNodeSummary[];
  /** Ids of the nodes with a link to this one; its own comes first. */
  neighbors: string[];
  /** The ids of the nodes that offer each service. */
  serviceIndex: Record<string, string[]>;
  duplicateServices: string[];
}

export interface MeshNodeSummary {
  nodeId: string;
  friendlyName: string;
  /** Hops from this node. */
  distance: number;
  services: string[];
}

type DiscoveryState = Parameters<ProfilerHooks['initializeWithDiscoveryState']>[0];

/**
 * Watches what one node of the mesh sends, for developers. Until it is enabled it costs nothing and
 * knows nothing. What it collects has no limit, so it isn't for everyday use.
 */
export class MeshProfiler implements ProfilerHooks {
  private readonly node: DiscoveryInstance;
  private readonly statistics = new TrafficStatistics(this);
  private discoveryState: DiscoveryState | undefined;
  private readonly nodeNameRegistry = new Map<string, string>();
  private readonly identityCallbacks = new Set<(id: string) => void>();
  /** Links whose far end hasn't introduced itself yet, and what gives it its name. */
  private readonly pendingNames = new Map<MeshPort, () => string>();
  private readonly trackedKeyToNodeId = new WeakMap<MeshPort, string>();
  private namedRendererCount = 0;

  constructor(node: DiscoveryInstance) {
    this.node = node;
  }

  enableProfiler(): void {
    if (this.isEnabled) return;
    this.statistics.reset();
    this.onIdentityReceived((id) => this.nameNode(id));
    this.node.setHooks({ ...this.node.getHooks(), profilerHooks: this });
  }

  private get isEnabled(): boolean {
    return this.discoveryState !== undefined;
  }

  getLocalNodeId(): string {
    if (!this.discoveryState) throw new Error('Local node ID not set');
    return this.discoveryState.identity;
  }

  registerNodeName(id: string, name: string): void {
    this.nodeNameRegistry.set(id, name);
  }

  /** The id itself for a node without a name. */
  getNodeName(id: string): string {
    return this.nodeNameRegistry.get(id) ?? id;
  }

  /** Calls back with the id of each neighbour that introduces itself. Returns what ends it. */
  onIdentityReceived(callback: (id: string) => void): () => void {
    this.identityCallbacks.add(callback);
    return () => this.identityCallbacks.delete(callback);
  }

  /** Names the node of a worker. To be called before the worker is linked. */
  trackWorkerNode(worker: MeshPort, workerName: string): void {
    if (this.isEnabled) this.pendingNames.set(worker, () => `${workerName}-worker`);
  }

  /** Forgets the node of a worker that has ended. */
  untrackWorkerNode(worker: MeshPort): void {
    this.pendingNames.delete(worker);
    const id = this.trackedKeyToNodeId.get(worker);
    if (id === undefined) return;
    this.trackedKeyToNodeId.delete(worker);
    this.nodeNameRegistry.delete(id);
    this.statistics.forgetNode(id);
  }

  /** Names the node of a page. To be called before the page is linked. */
  trackRendererPort(port: MeshPort): void {
    if (this.isEnabled) this.pendingNames.set(port, () => `renderer-${++this.namedRendererCount}`);
  }

  /** Null until it is enabled, like the topology. */
  getStats(): ProfilerStats | null {
    if (!this.isEnabled) return null;
    const { summaryCounts, detailedRecords, serviceMethodCalls, profilerStartTime } =
      this.statistics;
    return {
      summary: { ...summaryCounts },
      detailed: [...detailedRecords.values()],
      methodCalls: [...serviceMethodCalls.values()],
      nodeNames: Object.fromEntries(this.nodeNameRegistry),
      totalMessages: Object.values(summaryCounts).reduce((sum, count) => sum + count, 0),
      elapsedMs: Date.now() - profilerStartTime,
    };
  }

  resetStats(): void {
    if (this.isEnabled) this.statistics.reset();
  }

  getGraphTopology(): MeshTopology | null {
    if (!this.discoveryState) return null;
    const { identity, nodes, neighbors } = this.discoveryState;
    const serviceIndex = new Map<string, string[]>();
    for (const [id, { services }] of nodes) {
      for (const service of services) {
        serviceIndex.set(service, [...(serviceIndex.get(service) ?? []), id]);
      }
    }
    return {
      localNodeId: identity,
      localNodeName: this.getNodeName(identity),
      nodes: [...nodes]
        .map(([nodeId, { distance, services }]) => ({
          nodeId,
          friendlyName: this.getNodeName(nodeId),
          distance,
          services: [...services],
        }))
        .sort((a, b) => b.services.length - a.services.length),
      neighbors: [...neighbors.keys()],
      serviceIndex: Object.fromEntries(serviceIndex),
      duplicateServices: [...serviceIndex]
        .filter(([, ids]) => ids.length > 1)
        .map(([name]) => name),
    };
  }

  lookupServiceByDestination(id: string): string | undefined {
    const services = this.discoveryState?.nodes.get(id)?.services ?? [];
    return services.length === 1 ? services[0] : undefined;
  }

  initializeWithDiscoveryState(state: DiscoveryState): void {
    this.discoveryState = state;
  }

  recordOutgoingMessage(message: DiscoveryMessage, target: string): void {
    try {
      this.statistics.record(message, this.getLocalNodeId(), target);
    } catch (error) {
      console.error('[discovery-profiler] Error recording outgoing message:', error);
    }
  }

  notifyIdentityReceived(id: string): void {
    for (const callback of this.identityCallbacks) {
      try {
        callback(id);
      } catch {
        // What watches the mesh may not disturb it.
      }
    }
  }

  private nameNode(id: string): void {
    const port = this.discoveryState?.neighbors.get(id);
    const name = port && this.pendingNames.get(port);
    if (!name) return;
    this.pendingNames.delete(port);
    this.trackedKeyToNodeId.set(port, id);
    this.registerNodeName(id, name());
  }
}

/** Watches the node of this process. Only the main process enables it. */
export const meshProfiler = new MeshProfiler(runtime.discoveryInstance);
