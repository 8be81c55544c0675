import { isApiResponseError, isCloudFault } from '#api/api-response-error.ts';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { expandJsonAssistantMessages } from '#chat-model/expand-json-messages.ts';
import { isQuestion } from '#chat-model/last-turn.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { ConversationMessageProtoSchema } from '#schemas/conversation.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import { toAgenticAppRun, toBuildHistory } from './app-records.ts';
import type { BuildHistory, RunSnapshot } from './contract.ts';

const cloud = getp('hvk-api');

/** Milliseconds between two looks at what the cloud does alone. */
const lookPaceMs = 1000;

/**
 * The cloud carries a run out when its line has broken: the answer grows on with what it has, until the run is over.
 * Fails with the failure of the line when nothing more comes.
 *
 * @param last what has come by then.
 */
export async function* followRun(
  last: RunSnapshot | undefined,
  failure: unknown,
  signal: AbortSignal,
): AsyncIterable<RunSnapshot> {
  if (!last?.runId || !last.conversationId) throw failure;
  for (;;) {
    const { run } = await reach(
      () => cloud.callApiV2('contextEngineAgenticAppsGetAppRun', { run_id: last.runId }),
      failure,
      signal,
    );
    const status = run && toAgenticAppRun(run).status;
    if (status !== 'running' && status !== 'completed') throw failure;
    const { messages: records = [] } = await reach(
      () =>
        cloud.callApiV2('contextEngineConversationsGetUserConversation', {
          conversation_id: last.conversationId,
        }),
      failure,
      signal,
    );
    const messages = records.map((one) => fromTaggedJson(ConversationMessageProtoSchema, one));
    const start = messages.findIndex(({ id }) => id === last.messages[0]?.id);
    // Somebody has begun the run anew, or taken it back.
    if (start < 0) throw failure;
    const turn = expandJsonAssistantMessages(messages.slice(start));
    if (turn.length >= last.messages.length) yield { ...last, messages: turn };
    if (status === 'completed') return;
    await wait(signal);
  }
}

/**
 * The same for a turn of building. It counts as carried out if the cloud has got further than the line.
 *
 * @param heard the chat as it was when the line broke.
 */
export async function* followBuild(
  { appId, heard }: { appId: string; heard: readonly ConversationMessage[] },
  failure: unknown,
  signal: AbortSignal,
): AsyncIterable<BuildHistory> {
  const askedHere = heard.filter(isQuestion).length;
  for (let hasGoneOn = false; ; hasGoneOn = true) {
    const history = toBuildHistory(
      await reach(
        () =>
          cloud.callApiV2('contextEngineAgenticAppsGetBuildAppConversationHistory', {
            app_id: appId,
          }),
        failure,
        signal,
      ),
    );
    const { messages, isBuilding } = history;
    const isFurther = hasGoneOn || answerLength(messages) > answerLength(heard);
    const isKnown = messages.filter(isQuestion).length >= askedHere;
    if (!isBuilding && !(isKnown && isFurther && answerLength(messages) > 0)) throw failure;
    if (isKnown) yield history;
    if (!isBuilding) return;
    await wait(signal);
  }
}

function answerLength(messages: readonly ConversationMessage[]): number {
  const last = messages.at(-1)?.messageType;
  return last?.case === 'assistantMessage' ? last.value.text.length : 0;
}

/** Asks until the cloud answers, if that doesn't take too long. */
async function reach<Result>(
  ask: () => Promise<Result>,
  failure: unknown,
  signal: AbortSignal,
): Promise<Result> {
  const giveUpAt = performance.now() + buildSettings.firstAnswerLimitMs;
  for (;;) {
    try {
      return await ask();
    } catch (error) {
      const isRefused = isApiResponseError(error) && !isCloudFault(error);
      if (isRefused || performance.now() > giveUpAt) throw failure;
    }
    await wait(signal);
  }
}

function wait(signal: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    signal.throwIfAborted();
    const end = () => {
      clearTimeout(timer);
      reject(signal.reason);
    };
    const timer = setTimeout(() => {
      signal.removeEventListener('abort', end);
      resolve();
    }, lookPaceMs);
    signal.addEventListener('abort', end, { once: true });
  });
}
