/*
 * Sets up the sample company in the same process and lets a caller hold conversations with the
 * assistant. A context for an account comes from the opened company and is handed to a Talk, which
 * passes its history and draft along with each question and keeps what the answer changes. The
 * company's store stays open until close is called.
 */
import { create } from '@bufbuild/protobuf';
import { ConversationMessageProtoSchema, UserMessageProtoSchema } from '#schemas/conversation.ts';
import { connectSampleApps } from '../../apps/connections.ts';
import { createBackgroundContext } from '../../background-context.ts';
import { createCloudState } from '../../cloud-state.ts';
import { contentParts } from '../../content-parts.ts';
import type { RequestContext } from '../../request-context.ts';
import type { Answer, Question } from '../answer.ts';
import { answerQuestion } from '../answer-question.ts';

/** The sample company without a server: answers are there at once, and any day can be today. */
export async function openSampleCompany(): Promise<{
  contextOf(accountId: string): RequestContext;
  close(): void;
}> {
  const state = createCloudState({});
  // One part finishes preparing the store before the next starts, and all of them before the
  // sample apps are connected.
  for (const part of contentParts) await part.prepare?.(state.store, {});
  connectSampleApps(state.store);
  // Nothing keeps the controller, so this signal never aborts; all contexts share it.
  const { signal } = new AbortController();
  return {
    contextOf: (id) => createBackgroundContext(state, id, { origin: 'http://127.0.0.1:1', signal }),
    close: () => state.store.close(),
  };
}

/** A chat that goes on with each question. */
export class Talk {
  readonly #context: RequestContext;
  readonly #cardTypes: readonly string[];
  #history: Question['history'] = [];
  #draft = '';

  constructor(context: RequestContext, cardTypes: readonly string[] = []) {
    this.#context = context;
    this.#cardTypes = cardTypes;
  }

  ask(text: string, agentIds: string[] = []): Answer {
    const message = create(UserMessageProtoSchema, { text, agentIds });
    // The question carries only what was said before it; its own message travels separately and
    // joins the history after the answer.
    const history = this.#history;
    const question = { text, message, history, draft: this.#draft, cardTypes: this.#cardTypes };
    const answer = answerQuestion(question, this.#context);
    const { text: said, cited } = answer;
    this.#history = [
      ...history,
      create(ConversationMessageProtoSchema, {
        messageType: { case: 'userMessage', value: message },
      }),
      create(ConversationMessageProtoSchema, {
        messageType: { case: 'assistantMessage', value: { text: said, cited } },
      }),
    ];
    // An answer without a draft leaves the last one in place, so a later question can still refer
    // to it.
    this.#draft = answer.draft ?? this.#draft;
    return answer;
  }

  /** Another chat that has gone the same way until now. */
  fork(): Talk {
    const talk = new Talk(this.#context, this.#cardTypes);
    // Sharing the array is enough: ask puts a new one in its place instead of adding to it, so the
    // two chats part at their next question.
    talk.#history = this.#history;
    talk.#draft = this.#draft;
    return talk;
  }
}
