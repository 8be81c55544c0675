import { isRecord } from '../is-record.ts';
import type { DiscoveryMessage, Message, MessageType } from '../messages.ts';

/** Stands for what a message doesn't have. */
const EMPTY_VALUE = '-';

/** Equal messages from one node to another. */
export interface DetailedRecord {
  sourceNode: string;
  targetNode: string;
  serviceId: string;
  messageType: MessageType;
  /** Which side of a connection sent them. */
  origin: string;
  /** The connection, or the request for one. */
  context: string;
  count: number;
}

/** Calls of one method from one node to another. */
export interface MethodCallRecord {
  serviceId: string;
  method: string;
  sourceNode: string;
  targetNode: string;
  count: number;
  /** Milliseconds since the statistics began. */
  firstSeenMs: number;
  lastSeenMs: number;
}

/** What the statistics need to know of the mesh. */
export interface MeshNames {
  getNodeName(id: string): string;
  /** The service of a node that offers exactly one. */
  lookupServiceByDestination(id: string): string | undefined;
}

/**
 * Counts the messages that a node posts. Relays tell only their connection, so it keeps in mind
 * which service each request and connection was for, until the node at the other end is forgotten.
 */
export class TrafficStatistics {
  summaryCounts = noMessages();
  readonly detailedRecords = new Map<string, DetailedRecord>();
  readonly serviceMethodCalls = new Map<string, MethodCallRecord>();
  /** Milliseconds since 1970; 0 until they begin. */
  profilerStartTime = 0;
  private readonly mesh: MeshNames;
  private readonly contextToService = new Map<string, string>();
  private readonly nodeToContexts = new Map<string, Set<string>>();

  constructor(mesh: MeshNames) {
    this.mesh = mesh;
  }

  /** Begins to count anew. Open connections stay known. */
  reset(): void {
    this.summaryCounts = noMessages();
    this.detailedRecords.clear();
    this.serviceMethodCalls.clear();
    this.profilerStartTime = Date.now();
  }

  record(message: DiscoveryMessage, source: string, target: string): void {
    this.summaryCounts[message.type]++;
    const { service, origin, context } = this.describe(message, target);
    const sourceNode = this.mesh.getNodeName(source);
    const targetNode = this.mesh.getNodeName(target);
    const serviceId = service || EMPTY_VALUE;
    const shownOrigin = origin || EMPTY_VALUE;
    const shownContext = context || EMPTY_VALUE;
    const key = [sourceNode, targetNode, serviceId, message.type, shownOrigin, shownContext];
    countUp(this.detailedRecords, key, () => ({
      sourceNode,
      targetNode,
      serviceId,
      messageType: message.type,
      origin: shownOrigin,
      context: shownContext,
      count: 0,
    }));
  }

  forgetNode(id: string): void {
    for (const context of this.nodeToContexts.get(id) ?? []) this.contextToService.delete(context);
    this.nodeToContexts.delete(id);
  }

  private describe(
    message: DiscoveryMessage,
    target: string,
  ): { service?: string | undefined; origin?: string; context?: string | undefined } {
    switch (message.type) {
      case 'add-service':
      case 'remove-service':
        return { service: message.payload.service };
      case 'request': {
        const { id, service } = message.payload;
        this.remember(id, service, target);
        return { service, context: id };
      }
      case 'response': {
        const { id, context } = message.payload;
        this.remember(context, this.contextToService.get(id), target);
        return { context };
      }
      case 'relay': {
        const { origin, context } = message.payload;
        this.recordServiceMethodCall(message.payload);
        return { origin, context };
      }
      default:
        return {};
    }
  }

  /** Only the first frame of a call says which method it is for. */
  private recordServiceMethodCall(relay: Message<'relay'>['payload']): void {
    const { source, destination, context, payload } = relay;
    if (!isRecord(payload)) return;
    if (!source) throw new Error('Source node ID not provided');
    if (!destination) throw new Error('Destination node ID not provided');
    if (payload.type !== 'request') return;
    if (!Array.isArray(payload.method)) throw new Error('Invalid method');
    const serviceId =
      (typeof payload.service === 'string' && payload.service) ||
      this.contextToService.get(context) ||
      this.mesh.lookupServiceByDestination(destination);
    if (!serviceId) throw new Error('Service ID not found');
    if (!context) throw new Error('Context not provided');
    this.remember(context, serviceId, destination);

    const method = payload.method.join('.');
    const sourceNode = this.mesh.getNodeName(source);
    const targetNode = this.mesh.getNodeName(destination);
    const now = Date.now() - this.profilerStartTime;
    const key = [serviceId, method, sourceNode, targetNode];
    const record = countUp(this.serviceMethodCalls, key, () => ({
      serviceId,
      method,
      sourceNode,
      targetNode,
      count: 0,
      firstSeenMs: now,
      lastSeenMs: now,
    }));
    record.lastSeenMs = now;
  }

  private remember(context: string | undefined, service: string | undefined, node: string): void {
    if (!context || !service) return;
    this.contextToService.set(context, service);
    const contexts = this.nodeToContexts.get(node) ?? new Set();
    this.nodeToContexts.set(node, contexts.add(context));
  }
}

function countUp<Counted extends { count: number }>(
  records: Map<string, Counted>,
  parts: readonly string[],
  create: () => Counted,
): Counted {
  const key = parts.join('|');
  const record = records.get(key) ?? create();
  record.count++;
  records.set(key, record);
  return record;
}

function noMessages(): Record<MessageType, number> {
  return {
    identity: 0,
    'add-service': 0,
    'remove-service': 0,
    'add-node': 0,
    'remove-node': 0,
    request: 0,
    response: 0,
    relay: 0,
  };
}
