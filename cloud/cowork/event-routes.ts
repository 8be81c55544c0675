/*
 * Carries messages between clients and agents, with the session journal in the middle. What a
 * client sends is parsed, journaled where it bears on a turn, and passed on to the agents; what
 * has been journaled is read back by revision, as single pages or as a stream. A revision marks
 * how far a caller has read, so a caller who hands in the last one it has seen goes on from there.
 * The session is opened before its journal is read or a message is taken.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { type ProtocolMessage, readMessage, writeMessage } from '#api/cowork-protocol/messages.ts';
import { record, text } from '#api/readers/fields.ts';
import type { GetSessionEventsStreamRequest } from '#schemas/coding-agent.ts';
import {
  GetSessionEventsStreamResponseSchema,
  VersionedSessionEventSchema,
} from '#schemas/coding-agent.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import { checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import type { Agents } from './agents.ts';
import { findFiles, listSkills } from './folder-search.ts';
import { promptSession } from './give-work.ts';
import { channelOf } from './session-journal.ts';
import { openSession } from './session-routes.ts';
import type { CoworkSession } from './sessions.ts';

const mostEvents = 1000;

/** What clients and agents say to each other. */
export function eventRoutes(agents: Agents): RouteHandlers {
  const readPage: RouteHandlers['codingAgentGetSessionEvents'] = (argument, context) => {
    const { session_id, limit, revision, filter } = argument;
    const { session_id: id } = openSession(session_id, context);
    // A limit that is missing, zero or not a number becomes 1, a negative one is raised to 1, and
    // 5000 is cut to 1000.
    const most = Math.min(Math.max(Number(limit) || 1, 1), mostEvents);
    const wanted = { type: filter?.event_type?.['.tag'], messageTypes: filter?.message_types };
    return agents.journal.read(id, readRevision(revision), most, wanted);
  };
  return {
    codingAgentGetSessionEvents: readPage,
    /** For callers that can't follow a stream. */
    codingAgentGetSessionEventsStream: async ({ session_id, revision }, context) => ({
      ...(await readPage(
        {
          session_id: String(session_id),
          limit: mostEvents,
          ...(typeof revision === 'string' && { revision }),
        },
        context,
      )),
    }),

    codingAgentGetUserZeltToken(_, { channels, user }) {
      const { channel_id, revision, token } = channels.state(channelOf(user.accountId));
      return {
        channel_state: { channel_state: { channel_id, revision_info: { revision } }, token },
      };
    },

    // Messages that call for no reply, such as the answer to a question, give back an empty
    // string.
    codingAgentUserInteraction({ session_id, user_message }, context) {
      const session = openSession(session_id, context);
      const message = parse(user_message);
      const answer = takeMessage(message, user_message, session, agents, context);
      return { agent_message: answer ? writeMessage(answer) : '' };
    },
  };
}

/** What there is of a session first, then what comes, until the caller leaves. */
export async function* streamEvents(
  { sessionId, revision }: GetSessionEventsStreamRequest,
  agents: Agents,
  context: RequestContext,
): AsyncIterable<MessageInitShape<typeof GetSessionEventsStreamResponseSchema>> {
  const { channels, signal } = context;
  let last = readRevision(revision);
  let news = Promise.withResolvers<void>();
  const wake = () => news.resolve();
  const unfollow = channels.follow(wake);
  // Without this, a caller who leaves while the loop waits for news would keep it waiting.
  signal.addEventListener('abort', wake);
  try {
    while (!signal.aborted) {
      // Renewed before the journal is read. News that comes during the read or between two yields
      // then resolves this promise, and the wait below ends at once; renewed afterwards, that news
      // would be lost.
      news = Promise.withResolvers();
      // Repeated in each round, so that a session which can't be opened any longer also ends a
      // stream that is already running.
      openSession(sessionId, context);
      const { events, has_more } = agents.journal.read(sessionId, last, mostEvents);
      for (const event of events) {
        last = readRevision(event.revision);
        yield create(GetSessionEventsStreamResponseSchema, {
          event: fromTaggedJson(VersionedSessionEventSchema, event),
        });
      }
      // A full page with more behind it is followed by the next read without a wait, so a long
      // backlog is sent page by page first.
      if (!has_more) await news.promise;
    }
  } finally {
    // Runs as well when the caller stops early or an error is thrown, so no follower is left
    // behind.
    unfollow();
    signal.removeEventListener('abort', wake);
  }
}

function takeMessage(
  message: ProtocolMessage,
  written: string,
  session: CoworkSession,
  agents: Agents,
  context: RequestContext,
): ProtocolMessage | undefined {
  const { session_id: sessionId } = session;
  // Journals the message as it was written. Called for answers, accepted prompts and interrupts,
  // but not for searches or refused prompts, which therefore leave no trace in the journal.
  const keep = () => {
    const messageType = 'method' in message ? message.method : '';
    const entry = { type: 'user_message', message: written, messageType } as const;
    agents.journal.append(sessionId, context.user.accountId, entry);
  };
  if (message.kind === 'result') {
    keep();
    agents.answer(sessionId, message.id, message.result);
    return undefined;
  }
  if (message.kind !== 'request') return undefined;
  const { id, params } = message;
  switch (message.method) {
    case 'turn/start': {
      // Comes before keep, so that a prompt refused here doesn't appear in the journal as if a
      // turn had followed it.
      if (agents.isAtWork(sessionId)) {
        return { kind: 'failure', id, message: 'The agent is still at work' };
      }
      keep();
      // A prompt without a mode is only planned, so files aren't changed because a client has left
      // the mode out.
      const mode = text(record(params.collaborationMode)?.mode) ?? 'plan';
      const prompt = { text: readInput(params.input), mode, requestId: id };
      const turn = promptSession(agents, session, prompt, context);
      return { kind: 'result', id, result: { turn } };
    }
    case 'turn/interrupt':
      keep();
      agents.interrupt(sessionId, params.turnId);
      return { kind: 'result', id, result: {} };
    case 'skills/list':
      return { kind: 'result', id, result: listSkills(params, context) };
    case 'fuzzyFileSearch':
      return { kind: 'result', id, result: findFiles(params, context) };
    default:
      return { kind: 'failure', id, message: `I know no “${message.method}”` };
  }
}

/**
 * Parts are joined by line breaks: “a” and “b” become two lines. One part without a text refuses
 * the whole input.
 */
function readInput(input: unknown): string {
  checkArgument(Array.isArray(input), 'input must be a list');
  const texts = input.map((part) => text(record(part)?.text));
  checkArgument(
    texts.every((part) => part !== undefined),
    'Each input needs a text',
  );
  return texts.join('\n');
}

function parse(written: unknown): ProtocolMessage {
  try {
    const message = readMessage(String(written));
    if (message) return message;
  } catch {
    // Told below, as for what is no message.
  }
  checkArgument(false, 'user_message must be a message as JSON text');
}

/**
 * A missing or empty revision means 0, the beginning. Eighteen digits at most stay within a signed
 * 64-bit number, and BigInt keeps them exact where Number would round. The pattern also holds back
 * signs and letters, on some of which BigInt would throw an error of its own.
 */
function readRevision(revision = ''): bigint {
  checkArgument(/^\d{0,18}$/.test(revision), 'A revision is a decimal number');
  return BigInt(revision || 0);
}
