import { record, text } from '../readers/fields.ts';

/** Client and agent number their requests each for themselves: both may have a request 3. */
export type RequestId = number | string;

/**
 * One message between a client and the agent of a cowork session: JSON text without a field that
 * names its kind. A request has `id` and `method`, its answer the same `id` with `result` or `error`,
 * a notification only `method`.
 */
export type ProtocolMessage =
  | { kind: 'request'; id: RequestId; method: string; params: Record<string, unknown> }
  | { kind: 'notification'; method: string; params: Record<string, unknown> }
  | { kind: 'result'; id: RequestId; result: unknown }
  | { kind: 'failure'; id: RequestId; message: string };

/** Undefined for JSON that is no message. Fails with a SyntaxError for anything but JSON. */
export function readMessage(json: string): ProtocolMessage | undefined {
  const fields = record(JSON.parse(json));
  if (!fields) return undefined;
  const { method, error } = fields;
  const id = requestId(fields.id);
  if (id !== undefined && error != null) {
    return { kind: 'failure', id, message: text(record(error)?.message) ?? 'Unknown error' };
  }
  if (id !== undefined && 'result' in fields) return { kind: 'result', id, result: fields.result };
  if (typeof method !== 'string') return undefined;
  const params = record(fields.params) ?? {};
  return id === undefined
    ? { kind: 'notification', method, params }
    : { kind: 'request', id, method, params };
}

/** Parameters may have any type of their own. */
export type WrittenMessage =
  | { kind: 'request'; id: RequestId; method: string; params: object }
  | { kind: 'notification'; method: string; params: object }
  | Extract<ProtocolMessage, { kind: 'result' | 'failure' }>;

export function writeMessage(message: WrittenMessage): string {
  switch (message.kind) {
    case 'failure':
      return JSON.stringify({ id: message.id, error: { message: message.message } });
    case 'result':
      return JSON.stringify({ id: message.id, result: message.result ?? null });
    default: {
      const { kind: _, ...fields } = message;
      return JSON.stringify(fields);
    }
  }
}

function requestId(value: unknown): RequestId | undefined {
  return typeof value === 'number' || typeof value === 'string' ? value : undefined;
}
