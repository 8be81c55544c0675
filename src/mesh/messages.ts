import { isRecord } from './is-record.ts';

/**
 * What the nodes of the mesh say to each other. Four kinds keep everybody's picture of the mesh
 * up to date after the first, "identity"; the last three carry the traffic of services. Peers
 * outside this application speak them too, so the texts and fields are fixed.
 */
export const MessageEnum = {
  Identity: 'identity',
  AddService: 'add-service',
  RemoveService: 'remove-service',
  AddNode: 'add-node',
  RemoveNode: 'remove-node',
  ServiceConnectionRequest: 'request',
  ServiceConnectionResponse: 'response',
  Relay: 'relay',
} as const;

/** Which side of a connection sent a frame: the one that offers the service or the one that calls. */
export type Origin = 'service' | 'consumer';

/** Nodes by id, with their distance from the sender in hops and the services that they offer. */
export type NodeMap = Record<string, { distance: number; services: readonly string[] }>;

interface Payloads {
  /** The sender introduces itself and tells what it knows. */
  identity: { id: string; nodes: NodeMap };
  'add-service': { id: string; service: string };
  'remove-service': { id: string; service: string };
  'add-node': { id: string; distance: number };
  'remove-node': { id: string };
  request: { id: string; source: string; destination: string; service: string };
  /** Without a context the request is refused. */
  response: { id: string; source: string; destination: string; context?: string | undefined };
  relay: {
    source: string;
    destination: string;
    context: string;
    origin: Origin;
    payload: unknown;
  };
}

export type MessageType = keyof Payloads;
export type Message<Type extends MessageType> = { type: Type; payload: Payloads[Type] };
export type DiscoveryMessage = { [Type in MessageType]: Message<Type> }[MessageType];

export const INVALID_MESSAGE_LOG = 'Invalid discovery message filtered out';

export const builder = {
  identity: (id: string, nodes: NodeMap): Message<'identity'> => ({
    type: 'identity',
    payload: { id, nodes },
  }),
  addService: (id: string, service: string): Message<'add-service'> => ({
    type: 'add-service',
    payload: { id, service },
  }),
  removeService: (id: string, service: string): Message<'remove-service'> => ({
    type: 'remove-service',
    payload: { id, service },
  }),
  addNode: (id: string, distance: number): Message<'add-node'> => ({
    type: 'add-node',
    payload: { id, distance },
  }),
  removeNode: (id: string): Message<'remove-node'> => ({ type: 'remove-node', payload: { id } }),
  serviceConnectionRequest: (
    source: string,
    destination: string,
    id: string,
    service: string,
  ): Message<'request'> => ({ type: 'request', payload: { id, source, destination, service } }),
  serviceConnectionResponse: (
    source: string,
    destination: string,
    id: string,
    context?: string,
  ): Message<'response'> => ({ type: 'response', payload: { id, source, destination, context } }),
  relay: (
    source: string,
    destination: string,
    context: string,
    origin: Origin,
    payload: unknown,
  ): Message<'relay'> => ({
    type: 'relay',
    payload: { source, destination, context, origin, payload },
  }),
};

/** The message in what a port delivers: pages wrap it in an event, other ports don't. */
export function normalize(value: unknown): unknown {
  return isRecord(value) && 'data' in value ? value.data : value;
}

/** Whether this is a message of the mesh at all; ports may carry other traffic beside it. */
export function hasValidMessage(value: unknown): value is Envelope {
  return (
    isRecord(value) &&
    typeof value.type === 'string' &&
    Object.hasOwn(payloadTests, value.type) &&
    isRecord(value.payload)
  );
}

/** Whether the message has all that handlers of its kind read. */
export function hasValidPayload(message: Envelope): message is DiscoveryMessage {
  return payloadTests[message.type](message.payload);
}

interface Envelope {
  type: MessageType;
  payload: Record<string, unknown>;
}

const payloadTests: Record<MessageType, (payload: Record<string, unknown>) => boolean> = {
  identity: ({ id, nodes }) =>
    isText(id) &&
    isRecord(nodes) &&
    Object.values(nodes).every(
      (node) =>
        isRecord(node) &&
        isDistance(node.distance) &&
        Array.isArray(node.services) &&
        node.services.every(isText),
    ),
  'add-service': ({ id, service }) => isText(id) && isText(service),
  'remove-service': ({ id, service }) => isText(id) && isText(service),
  'add-node': ({ id, distance }) => isText(id) && isDistance(distance),
  'remove-node': ({ id }) => isText(id),
  request: ({ id, source, destination, service }) =>
    isText(id) && isText(source) && isText(destination) && isText(service),
  response: ({ id, destination, context }) =>
    isText(id) && isText(destination) && (context == null || isText(context)),
  relay: ({ destination, context, origin }) =>
    isText(destination) && isText(context) && (origin === 'service' || origin === 'consumer'),
};

function isText(value: unknown): value is string {
  return typeof value === 'string';
}

/** A peer that claims to be nearer than near would draw the traffic of others to itself. */
function isDistance(value: unknown): value is number {
  return Number.isSafeInteger(value) && Number(value) >= 0;
}
