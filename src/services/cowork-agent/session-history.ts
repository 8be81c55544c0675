import type { CodingSessionEvent, CodingSessionEventType } from '#api/records/cowork.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { compareZeltRevisions } from '#services/long-poll/zelt-channel.ts';
import { readSessionEvent } from './session-events.ts';

const log = tagged('cowork-agent');

/** Events of one answer of the cloud. */
const pageSize = 500;

export interface EventFilter {
  event_type: { '.tag': CodingSessionEventType };
  message_types?: string[];
}

export interface SessionHistory {
  /** The events in their order. */
  events: CodingSessionEvent[];
  /** All that counts up to here is among them; undefined when nothing has happened yet. */
  revision: string | undefined;
}

/**
 * What leads to the present state of a session. Of what is finished it leaves out how it came about: a
 * session of a thousand turns doesn't bring all their words one by one.
 */
export async function readHistory(sessionId: string): Promise<SessionHistory> {
  const lasting = await drainEvents(sessionId, lastingAgentEvents);
  const running = startOfRunningTurn(lasting);
  const revision = lasting.at(-1)?.revision;
  // Asked for later than those of the agent, so nothing from before the last of them is missing. What is
  // newer comes with all others.
  const others = await Promise.all(
    lastingTypes.map((tag) => drainEvents(sessionId, { event_type: { '.tag': tag } })),
  );
  const known = others
    .flat()
    .filter((event) => revision && event.revision && !isLater(event.revision, revision));
  const whole = running === undefined ? [] : await drainEvents(sessionId, undefined, running);
  const events = mergeEvents([...lasting, ...known, ...whole]);
  const counts = { structural: lasting.length + known.length, suffix: whole.length };
  log.infoRemoteNoPii('Hydrated historical events', { ...counts, merged: events.length });
  return { events, revision: whole.at(-1)?.revision ?? revision };
}

/** All events after a revision that match, page by page. */
export async function* eventPages(
  sessionId: string,
  filter?: EventFilter,
  after?: string,
): AsyncGenerator<CodingSessionEvent[]> {
  let revision = after;
  for (;;) {
    const { events = [], has_more } = await getp('hvk-api').callApiV2(
      'codingAgentGetSessionEvents',
      {
        session_id: sessionId,
        limit: pageSize,
        ...(revision && { revision }),
        ...(filter && { filter }),
      },
    );
    if (events.length > 0) yield events;
    const last = latestRevision(events) ?? revision;
    // A page that leads nowhere would come again for ever.
    if (!has_more || last === revision) return;
    revision = last;
  }
}

export async function drainEvents(
  sessionId: string,
  filter?: EventFilter,
  after?: string,
): Promise<CodingSessionEvent[]> {
  try {
    const events: CodingSessionEvent[] = [];
    for await (const page of eventPages(sessionId, filter, after)) events.push(...page);
    return events;
  } catch (error) {
    log.errorRemoteNoPii('Failed to drain historical events', ensureErrorObject(error));
    throw error;
  }
}

/** Messages of the agent that still count when their turn is over. */
export const lastingAgentEvents: EventFilter = {
  event_type: { '.tag': 'system_event' },
  message_types: [
    'turn/started',
    'turn/completed',
    'turn/plan/updated',
    // These two say where an item stands, and to which step of the plan it belongs.
    'item/started',
    'item/completed',
    'thread/tokenUsage/updated',
    'item/commandExecution/requestApproval',
    'item/fileChange/requestApproval',
    'item/permissions/requestApproval',
    'item/tool/requestUserInput',
  ],
};

const lastingTypes: readonly CodingSessionEventType[] = [
  'user_message',
  'restricted_api_denied',
  'restoration_event',
  'over_quota',
  'shutdown',
];

/** The revision of the event with which the last turn began, if it still runs. */
function startOfRunningTurn(events: readonly CodingSessionEvent[]): string | undefined {
  let start: string | undefined;
  for (const event of events) {
    for (const signal of readSessionEvent(event)) {
      if (signal.type !== 'notification') continue;
      const { method } = signal.notification;
      if (method === 'turn/started') start = event.revision;
      else if (method === 'turn/completed') start = undefined;
    }
  }
  return start;
}

/** The events in the order of their revisions, each once. */
function mergeEvents(events: readonly CodingSessionEvent[]): CodingSessionEvent[] {
  const byRevision = new Map(events.map((event) => [event.revision ?? '0', event]));
  return Array.from(byRevision)
    .sort(([a], [b]) => compareZeltRevisions(a, b))
    .map(([, event]) => event);
}

function latestRevision(events: readonly CodingSessionEvent[]): string | undefined {
  return events.findLast(({ revision }) => revision)?.revision;
}

function isLater(revision: string, other: string): boolean {
  return compareZeltRevisions(revision, other) > 0;
}
