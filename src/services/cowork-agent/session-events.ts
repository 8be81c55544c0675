import { type AgentRequest, readAgentRequest } from '#api/cowork-protocol/agent-requests.ts';
import { readItem } from '#api/cowork-protocol/items.ts';
import {
  type ProtocolMessage,
  type RequestId,
  readMessage,
} from '#api/cowork-protocol/messages.ts';
import { type AgentNotification, readNotification } from '#api/cowork-protocol/notifications.ts';
import { record } from '#api/readers/fields.ts';
import type { CodingSessionEvent } from '#api/records/cowork.ts';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { RestorationStatus, RestorationStatusSchema } from '#schemas/coding-agent.ts';
import { enumFromTaggedJson } from '#schemas/tagged-json.ts';
import { compareZeltRevisions } from '#services/long-poll/zelt-channel.ts';

const log = tagged('cowork-agent');

/** What an event of a session means for those who follow it. */
export type SessionSignal =
  | { type: 'notification'; notification: AgentNotification }
  | { type: 'agentRequest'; request: AgentRequest }
  /** A client, perhaps on another device, asked the agent for something. */
  | { type: 'clientRequest'; id: RequestId; method: string; params: Record<string, unknown> }
  /** The user answered a request of the agent, wherever that was. */
  | { type: 'requestAnswered'; requestId: RequestId }
  /** The agent answered a request of a client. */
  | { type: 'agentAnswer'; answer: AgentAnswer }
  | { type: 'restrictedApiDenied'; revision: string }
  | { type: 'restoration'; status: RestorationStatus; revision: string }
  /** The agent goes on with nothing until it is asked again. */
  | { type: 'agentStopped'; reason: 'over_quota' | 'shutdown'; revision: string };

export type AgentAnswer = Extract<ProtocolMessage, { kind: 'result' | 'failure' }>;

/** In the order in which they count. Never fails: what makes no sense means nothing. */
export function readSessionEvent({ event, revision = '0' }: CodingSessionEvent): SessionSignal[] {
  const { event_type, message = '' } = event ?? {};
  const type = event_type?.['.tag'];
  switch (type) {
    case 'restoration_event': {
      const status = readRestorationStatus(message);
      if (status) return [{ type: 'restoration', status, revision }];
      log.errorRemoteNoPii('restoration_event missing valid status');
      return [];
    }
    case 'restricted_api_denied':
      return [{ type: 'restrictedApiDenied', revision }, ...readSignals(message, false)];
    case 'over_quota':
    case 'shutdown': {
      // Usually words for people.
      const signals = message.startsWith('{') ? readSignals(message, false) : [];
      return [{ type: 'agentStopped', reason: type, revision }, ...signals];
    }
    default:
      return readSignals(message, type === 'user_message');
  }
}

/** @param isFromUser whether a client sent it: the same message then means something else. */
export function readSignals(message: string, isFromUser: boolean): SessionSignal[] {
  const read = message ? parse(message) : undefined;
  switch (read?.kind) {
    case 'result':
    case 'failure':
      // Client and agent count their requests apart: the same id here is not one of ours.
      return isFromUser
        ? [{ type: 'requestAnswered', requestId: read.id }]
        : [{ type: 'agentAnswer', answer: read }];
    case 'request': {
      const { id, method, params } = read;
      if (isFromUser) return [{ type: 'clientRequest', id, method, params }];
      const request = readAgentRequest(id, method, params);
      if (request) return [{ type: 'agentRequest', request }];
      log.infoRemoteNoPii(`Unhandled request: ${method}`);
      return [];
    }
    case 'notification': {
      const notification = readNotification(read.method, read.params);
      if (notification) return [{ type: 'notification', notification }];
      log.infoRemoteNoPii(`Unhandled event: ${read.method}`);
      noteUnknownItem(record(read.params.item));
      return [];
    }
    default:
      return [];
  }
}

/** Only newer builds can show such an item. Those who follow the session see all others. */
function noteUnknownItem({ type }: Record<string, unknown> = {}): void {
  // A name, and not what somebody has made the agent write there.
  if (typeof type !== 'string' || !/^\w{1,40}$/.test(type) || readItem({ type, id: type })) return;
  log.warnRemoteNoPii(`Unknown ThinkingItem type: ${type}`);
}

/** An event may arrive again, with the history and from the live feed. */
export function isNews({ revision }: CodingSessionEvent, known: string | undefined): boolean {
  return !revision || !known || compareZeltRevisions(revision, known) > 0;
}

/** A turn that the agent has finished: its end is a state of the folder that users can go back to. */
export function completedTurnOf(event: CodingSessionEvent) {
  const isAgents = event.event?.event_type?.['.tag'] === 'system_event';
  const [signal] = isAgents ? readSignals(event.event?.message ?? '', false) : [];
  if (signal?.type !== 'notification') return undefined;
  const { method, params } = signal.notification;
  return method === 'turn/completed' && params.turn.status === 'completed'
    ? params.turn
    : undefined;
}

function parse(message: string): ProtocolMessage | undefined {
  try {
    return readMessage(message);
  } catch (error) {
    log.errorRemoteNoPii('Failed to parse message');
    // The error quotes the message.
    log.errorLocal('Failed to parse message', error);
    return undefined;
  }
}

function readRestorationStatus(message: string): RestorationStatus {
  try {
    const details: unknown = JSON.parse(message);
    const status = isRecord(details) ? details.status : details;
    return enumFromTaggedJson(RestorationStatusSchema, status);
  } catch {
    return RestorationStatus.UNKNOWN_RESTORATION_STATUS;
  }
}
