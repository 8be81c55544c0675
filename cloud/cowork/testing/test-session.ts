/*
 * Lets a test talk to a cowork session through the cloud's routes. Messages go out as JSON over
 * one route, whose reply holds at most the direct answer. What the agent does afterwards is found
 * in the session's events, which are fetched anew from the first one at each look; messages,
 * notifications and items are ever narrower views of them. A test usually starts a turn, then
 * waits for a question or for the end of the turn, and then reads items or files.
 */
import { expect } from 'vitest';
import type { AgentItem } from '#api/cowork-protocol/items.ts';
import { type ProtocolMessage, readMessage } from '#api/cowork-protocol/messages.ts';
import { type AgentTurn, readTurn } from '#api/cowork-protocol/notifications.ts';
import type { CodingSessionEvent } from '#api/records/cowork.ts';
import type { RouteClient } from '#api/route-client.ts';

type Params = Record<string, unknown>;

/** A cowork session as a client of the cloud has it. */
export class TestSession {
  readonly id: string;
  readonly #client: RouteClient;
  #lastRequestId = 0;

  constructor(client: RouteClient, id: string) {
    this.#client = client;
    this.id = id;
  }

  /** Starts a session in a new folder. */
  static async create(client: RouteClient, folder: string): Promise<TestSession> {
    await client.callRoute('filesCreateFolderV2', { path: folder });
    const { result } = await client.callRoute('codingAgentCreateSession', {
      havlund_path: folder,
      origin: { '.tag': 'direct' },
    });
    return new TestSession(client, result.session?.session_id ?? '');
  }

  /**
   * Returns as soon as the turn has started; untilIdle waits for its end. The thread id can stay
   * empty here, as #send names the session beside the message.
   */
  async prompt(text: string, mode: 'plan' | 'default' = 'default'): Promise<AgentTurn> {
    const input = [{ type: 'text', text, text_elements: [] }];
    const collaborationMode = { mode, settings: { model: null } };
    const { turn } = await this.request('turn/start', { threadId: '', input, collaborationMode });
    const started = readTurn(turn);
    if (!started) throw new Error('The turn has not started');
    return started;
  }

  /** To the end of the turn. */
  async work(text: string, mode?: 'plan' | 'default'): Promise<AgentTurn | undefined> {
    await this.prompt(text, mode);
    return this.untilIdle();
  }

  /**
   * Ids count up from 1 in each TestSession. Anything but a result throws, with the reply as the
   * error's text, so callers needn't check for errors.
   */
  async request(method: string, params: Params): Promise<Params> {
    this.#lastRequestId += 1;
    const answer = await this.#send({ id: this.#lastRequestId, method, params });
    if (answer?.kind !== 'result') throw new Error(JSON.stringify(answer));
    return answer.result as Params;
  }

  /**
   * Takes the id that question returned, not one of our own count. The reply is dropped, so a
   * refusal goes unnoticed here.
   */
  async answer(id: unknown, result: unknown): Promise<void> {
    await this.#send({ id, result });
  }

  /** What the agent asks, when it does. */
  async question(): Promise<{ id: unknown; method: string; params: Params }> {
    // The latest request counts, whether or not it has been answered already.
    const find = async () =>
      (await this.messages()).findLast((message) => message.kind === 'request');
    await expect.poll(find).toBeDefined();
    // The poll only waits and hands nothing back, hence the second look. The check after it also
    // narrows the type to a request.
    const question = await find();
    if (question?.kind !== 'request') throw new Error('Nothing is asked');
    return question;
  }

  /** Answers how the last turn ended. */
  async untilIdle(): Promise<AgentTurn | undefined> {
    // Two turns started and one completed leave 1, so the poll goes on. Before the first turn the
    // difference is 0 as well, so start one before waiting.
    const count = async (method: string) => (await this.notifications(method)).length;
    await expect
      .poll(async () => (await count('turn/started')) - (await count('turn/completed')))
      .toBe(0);
    return readTurn((await this.notifications('turn/completed')).at(-1)?.turn);
  }

  async events(): Promise<CodingSessionEvent[]> {
    const events: CodingSessionEvent[] = [];
    for (;;) {
      // Each page goes on after the revision of the last event so far; the first call sends none.
      // With 1200 events in full pages that makes three calls.
      const { result } = await this.#client.callRoute('codingAgentGetSessionEvents', {
        session_id: this.id,
        limit: 500,
        ...(events.length > 0 && { revision: events.at(-1)?.revision ?? '' }),
      });
      events.push(...(result.events ?? []));
      if (!result.has_more) return events;
    }
  }

  /** All that the agent has sent. */
  async messages(): Promise<ProtocolMessage[]> {
    return (await this.events()).flatMap(({ event }) => {
      const isOfAgent = event?.event_type?.['.tag'] === 'system_event';
      // Other events, and messages that can't be read, become an empty list, which flatMap drops.
      return (isOfAgent && readMessage(event.message ?? '')) || [];
    });
  }

  async notifications(method: string): Promise<Params[]> {
    return (await this.messages()).flatMap((message) =>
      message.kind === 'notification' && message.method === method ? [message.params] : [],
    );
  }

  /**
   * Only completed items, in the order in which they ended; one that has merely started is
   * missing.
   */
  async items(): Promise<(AgentItem & Params)[]> {
    const ended = await this.notifications('item/completed');
    return ended.map(({ item }) => item as AgentItem & Params);
  }

  async read(path: string): Promise<string | undefined> {
    return (await this.#client.callRoute('filesDownload', { path })).result.fileBlob?.text();
  }

  async list(path: string): Promise<string[]> {
    const { result } = await this.#client.callRoute('filesListFolder', { path });
    return (result.entries ?? []).map(({ name = '' }) => name);
  }

  /**
   * Undefined when the reply carries no message, which request treats as a failure.
   */
  async #send(message: Params): Promise<ProtocolMessage | undefined> {
    const { result } = await this.#client.callRoute('codingAgentUserInteraction', {
      session_id: this.id,
      user_message: JSON.stringify(message),
    });
    return result.agent_message ? readMessage(result.agent_message) : undefined;
  }
}
