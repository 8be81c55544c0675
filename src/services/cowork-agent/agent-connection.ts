import { isApiResponseError } from '#api/api-response-error.ts';
import { type ClientRequests, resultReaders } from '#api/cowork-protocol/client-requests.ts';
import {
  type RequestId,
  type WrittenMessage,
  writeMessage,
} from '#api/cowork-protocol/messages.ts';
import { isRefusal } from '#api/send-queue.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { type AgentAnswer, readSignals, type SessionSignal } from './session-events.ts';

/**
 * Other devices may ask the same agent at the same moment, and all see all answers: with consecutive ids, one
 * would take the other's answer for its own.
 */
const idRange = 2 ** 20;

/** The session has what the agent was asked, but what the agent said to it has not come. */
export class LostAnswerError extends Error {
  override readonly name = 'LostAnswerError';
}

/** Gives messages to the agent of one session, and matches what it answers with what it was asked. */
export class AgentConnection {
  readonly #sessionId: string;
  readonly #onSignal: (signal: SessionSignal) => void;
  readonly #pending = new Map<RequestId, PromiseWithResolvers<unknown>>();
  /** By the ids of requests that are on their way: settles when the session tells of one. */
  readonly #arrivals = new Map<RequestId, PromiseWithResolvers<void>>();
  #lastRequestId = 0;
  #isClosed = false;

  /** @param onSignal gets what the agent says at once, when it is given something. */
  constructor(sessionId: string, onSignal: (signal: SessionSignal) => void) {
    this.#sessionId = sessionId;
    this.#onSignal = onSignal;
  }

  /**
   * Fails with what the agent objects, and when it doesn't answer in time. A turn that fails with `LostAnswerError`
   * begins all the same: whoever asked again would have everything done twice.
   */
  async request<Method extends keyof ClientRequests>(
    method: Method,
    params: ClientRequests[Method]['params'],
  ): Promise<ClientRequests[Method]['result']> {
    const id = this.#lastRequestId + 1 + Math.floor(Math.random() * idRange);
    this.#lastRequestId = id;
    const answer = Promise.withResolvers<unknown>();
    // The answer may fail while the message is still on its way.
    answer.promise.catch(() => {});
    this.#pending.set(id, answer);
    const arrival = Promise.withResolvers<void>();
    this.#arrivals.set(id, arrival);
    try {
      await this.#send({ kind: 'request', id, method, params }).catch(async (error: unknown) => {
        const isUnsure = method === 'turn/start' && !this.#isClosed && !isRefusal(error);
        const isThere = isUnsure && (await comesSoon(arrival.promise));
        throw isThere ? new LostAnswerError(undefined, { cause: error }) : error;
      });
      const limitMs = buildSettings.coworkAnswerLimitMs;
      const result = resultReaders[method](await withTimeLimit(answer.promise, limitMs));
      if (!result) throw new Error(`The agent didn't answer "${method}" as it should`);
      return result;
    } finally {
      this.#pending.delete(id);
      this.#arrivals.delete(id);
    }
  }

  /** Answers a request of the agent. Fails when that didn't arrive: the agent would wait for ever. */
  async answer(id: RequestId, result: unknown): Promise<void> {
    await this.#send({ kind: 'result', id, result });
  }

  /** The same answer may come from the route and among the events: the first one counts. */
  settle(answer: AgentAnswer): void {
    const pending = this.#pending.get(answer.id);
    if (answer.kind === 'result') pending?.resolve(answer.result);
    else pending?.reject(new Error(answer.message));
  }

  /** The session has been asked something, here or elsewhere. New requests get ids that it hasn't seen. */
  noteRequestId(id: RequestId): void {
    this.#arrivals.get(id)?.resolve();
    if (Number.isSafeInteger(id)) this.#lastRequestId = Math.max(this.#lastRequestId, Number(id));
  }

  close(): void {
    this.#isClosed = true;
    for (const { reject } of this.#pending.values()) reject(new Error('Transport disconnected'));
  }

  async #send(message: WrittenMessage): Promise<void> {
    if (this.#isClosed) throw new Error('Transport not connected');
    const send = () =>
      getp('hvk-api').callApiV2('codingAgentUserInteraction', {
        session_id: this.#sessionId,
        user_message: writeMessage(message),
      });
    const { agent_message } = await send().catch((error: unknown) => {
      // The access token had expired, so the agent has got nothing. By now there is a new one.
      if (isApiResponseError(error) && error.status === 401) return send();
      throw error;
    });
    for (const signal of readSignals(agent_message ?? '', false)) this.#onSignal(signal);
  }
}

/** Sessions without a stream are looked at now and then. */
function comesSoon(arrival: Promise<void>): Promise<boolean> {
  return withTimeLimit(arrival, buildSettings.coworkPollIntervalMs + 1000).then(
    () => true,
    () => false,
  );
}
