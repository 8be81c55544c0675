/*
 * Runs the conversation service in the test's process against a cloud that the test plays itself.
 * The fakes are provided once, when the module loads, and reach the state of the present run
 * through a shared variable that each start replaces. A question that the service asks becomes an
 * entry in that run's list, and the test answers through it, snapshot by snapshot. What windows
 * then see can be gathered as states or as short lines of text.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { timestampNow } from '@bufbuild/protobuf/wkt';
import { Observable, Subject, type Subscriber } from 'rxjs';
import type { Conversation } from '#chat-model/conversation.ts';
import { type PromiseHandle, runtime } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess, type TestProcess } from '#runtime/test-process.ts';
import {
  type ConversationMessageProto,
  ConversationMessageProtoSchema,
  ConversationStreamResponseSchema,
} from '#schemas/conversation.ts';
import type {
  ConversationArguments,
  ConversationSnapshot,
  ConversationStreamError,
} from '#services/hvk-api/contract.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import { LeftWork } from '#services/logout/left-work.ts';
import type { ConversationService } from '../contract.ts';
import { startConversationService } from '../start-conversation-service.ts';

export interface Question {
  arguments: ConversationArguments;
  /** Sends the conversation as it stands, with the answer as far as it goes. */
  say(text: string, more?: Partial<ConversationSnapshot>): void;
  /**
   * Passes the answer on as it is, without the question or the history that `say` puts before it.
   */
  send(answer: ConversationSnapshot | ConversationStreamError): void;
  end(): void;
  fail(error: Partial<ConversationStreamError>): void;
  /**
   * Turns false when the service unsubscribes, but also after `end` or `fail`, since the teardown
   * runs then too.
   */
  isHeard: boolean;
}

export interface ConversationsRun extends Disposable {
  conversations: PromiseHandle<ConversationService>;
  /** A window, as a process of its own. */
  openWindow(): TestProcess;
  /** What the assistant has been asked. */
  questions: Question[];
  /** The last question. */
  question(): Question;
  /** What the cloud has been asked, and how it answers. */
  calls: (readonly [name: string, argument: unknown])[];
  answers: Record<string, (argument: never) => unknown>;
  storage: KvNamespace;
  leftWork: LeftWork;
}

export async function createStorage(): Promise<KvNamespace> {
  // To let a second run find what the first has written, hand the first run's `storage` to the
  // next start instead of creating another.
  return (await openKvStorage(':memory:'))('conversation');
}

/** Lives as long as the test file: who loses a process waits before it looks for another. */
const cloud = startTestProcess();
/** Values of feature flags; a test file clears them. */
export const flags = new Map<string, string>();
/**
 * Unset until the first start. The fakes read it at each call, so a late call from an earlier run
 * lands in the newest one.
 */
let current: Pick<ConversationsRun, 'questions' | 'calls' | 'answers'>;

/**
 * A plain subject repeats nothing: a sign-out that is sent before the service subscribes is lost.
 */
const logouts = new Subject<LogoutReason>();
cloud.provide('logout', { registerService: () => logouts, completeService: () => {} });
/** Tells the service that the user leaves. */
export function signOut(reason: LogoutReason = 'user--test'): void {
  logouts.next(reason);
}

// The map is read at each call, so a flag may change during a run. One that isn't set gives
// undefined.
cloud.provide('experimentation', { getCachedOrFetchFeatureValue: async (name) => flags.get(name) });
cloud.provide('hvk-api', {
  callApiV2: answerCall,
  callApiV2WithResponseHeaders: async (name, argument) => ({
    result: await answerCall(name, argument),
    headers: {},
  }),
  grpc: {
    // The question is listed on subscription, not on the call, and a second subscription would
    // list it again.
    getConversationResponse: (...question: ConversationArguments) =>
      new Observable((subscriber) => {
        const entry = createQuestion(question, subscriber);
        current.questions.push(entry);
        return () => {
          entry.isHeard = false;
        };
      }),
  } as never,
});

async function answerCall(name: string, argument: unknown): Promise<never> {
  // Noted before the answer is looked up, so calls that fail for lack of an answer are listed too.
  current.calls.push([name, argument]);
  const answer = current.answers[name];
  if (!answer) throw new Error(`Nothing answers ${name}`);
  return answer(argument as never) as never;
}

/**
 * Runs the service in the test's process, with an assistant and a cloud that say what the test wants.
 * One at a time.
 *
 * @param storage what an earlier run has left.
 */
export async function startConversations(storage?: KvNamespace): Promise<ConversationsRun> {
  const caller = startTestProcess();
  const windows = [caller];
  const records = storage ?? (await createStorage());
  // Set before the service starts, so that calls it makes while starting find this run's answers.
  // The run that is returned shares these objects: a test may add to `answers`, but assigning a
  // new object to it would not reach the fakes.
  current = {
    questions: [],
    calls: [],
    answers: {
      contextEngineConversationsListUserConversations: () => ({ conversations: [] }),
      contextEngineConversationsGetUserConversation: () => ({}),
    },
  };
  const { questions } = current;
  // Kept apart from the chats and new in each run, even when `storage` comes from an earlier one.
  const left = await createStorage();
  const leftWork = new LeftWork({ namespaceOf: () => left, getOwner: async () => 'maya' });
  const start = () => startConversationService(records, leftWork);
  await startService('conversation', start, 'nonFatal');
  return {
    ...current,
    storage: records,
    leftWork,
    question() {
      const asked = questions.at(-1);
      if (!asked) throw new Error('Nothing has been asked');
      return asked;
    },
    conversations: caller.getp('conversation'),
    openWindow() {
      const window = startTestProcess();
      // Remembered so that disposing of the run stops this window as well.
      windows.push(window);
      return window;
    },
    // The service is taken out of discovery so that the next run can start its own. The cloud's
    // process goes on, since all runs of the file share it.
    [Symbol.dispose]() {
      runtime.discoveryInstance.remove('conversation');
      for (const window of windows) window.stop();
    },
  };
}

function createQuestion(
  question: ConversationArguments,
  subscriber: Subscriber<ConversationSnapshot | ConversationStreamError>,
): Question {
  const [text = '', conversationId, history = []] = question;
  // `||` and not `??`, because a new conversation comes with an empty id. It is chosen once per
  // question, so every `say` names the same conversation.
  const serverConversationId = conversationId || crypto.randomUUID();
  const asked = createMessage({
    id: crypto.randomUUID(),
    messageType: { case: 'userMessage', value: { text } },
  });
  // Shared by every `say` of this question, so the answer grows in place. `say('He')` and then
  // `say('Hello')` send one message with two states; each call takes the whole text so far, not
  // the addition.
  const answerId = crypto.randomUUID();
  return {
    arguments: question,
    isHeard: true,
    say(answer, more) {
      const answered = createMessage({
        id: answerId,
        messageType: { case: 'assistantMessage', value: { text: answer } },
      });
      const before = history as ConversationMessageProto[];
      subscriber.next(
        createSnapshot({
          serverConversationId,
          messages: [...before, asked, answered],
          ...more,
        }),
      );
    },
    send: (answer) => subscriber.next(answer),
    end: () => subscriber.complete(),
    // The error goes out as a value followed by a normal end, which is how `Turn` expects
    // failures. `fail({ errorCategory: 'auth' })` sends `error: 'failed'` with that category, and
    // the turn shows the text for an expired session.
    fail(error) {
      subscriber.next({ error: 'failed', timestamp: '', ...error });
      subscriber.complete();
    },
  };
}

/**
 * Whatever is given wins over the defaults, even an explicit undefined. With the default of no
 * messages, `Turn` doesn't show the snapshot.
 */
export function createSnapshot(snapshot: Partial<ConversationSnapshot>): ConversationSnapshot {
  return {
    serverConversationId: 'server',
    messages: [],
    timestamp: new Date().toISOString(),
    suggestedQueries: [],
    progressUpdates: [],
    unprocessedResponse: create(ConversationStreamResponseSchema),
    assistRequestId: 'request',
    spanId: 'span',
    ...snapshot,
  };
}

export function createMessage(
  message: MessageInitShape<typeof ConversationMessageProtoSchema>,
): ConversationMessageProto {
  return create(ConversationMessageProtoSchema, { timestamp: timestampNow(), ...message });
}

/** Every state that a window has seen. */
export function follow(window: TestProcess, id: string) {
  const states: Conversation[] = [];
  let hasEnded = false;
  window
    .get('conversation')
    .observeConversation(id)
    .subscribe({
      next: (state) => states.push(state),
      complete: () => {
        hasEnded = true;
      },
      // The window is closed.
      error: () => {},
    });
  // `states` is the live array, while `lines` and `hasEnded` are worked out at each read.
  // Destructuring those two would freeze them at that moment.
  return {
    states,
    get lines() {
      return linesOf(states.at(-1));
    },
    get hasEnded() {
      return hasEnded;
    },
  };
}

/** Each message as "status: text". */
export function linesOf(conversation: Conversation | undefined): string[] {
  // Status 'success' with text 'Hi' gives "success: Hi". No conversation gives an empty list, and
  // a message whose value has no text ends in "undefined".
  return (conversation?.messages ?? []).map(
    ({ status, messageType }) => `${status}: ${messageType.value?.text}`,
  );
}
