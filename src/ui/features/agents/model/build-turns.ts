import { getDefaultStore } from 'jotai';
import { defer, switchMap } from 'rxjs';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { isQuestion } from '#chat-model/last-turn.ts';
import { t } from '#i18n/i18n.ts';
import { get } from '#mesh/services.ts';
import type { BuildSnapshot } from '#services/agentic-apps/contract.ts';
import { agentSchedules } from '#ui/features/schedules/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { stateByConversation } from '#ui/thread/state-by-conversation.ts';
import { invalidateAgenticAppQueries } from './agent-queries.ts';
import { keepChangesOfOthers, type PageTurn } from './edited-instructions.ts';

/**
 * The last turn of building that this window has begun, by the agent's id. It goes on when its page leaves;
 * after a reload the agent's history tells what has come of it.
 */
export const buildTurnAtom = stateByConversation<BuildSnapshot | undefined>(undefined);

const lastTurns = new Map<string, PageTurn>();

/** For another try. Undefined when this window hasn't begun one. */
export function lastBuildTurn(appId: string): PageTurn | undefined {
  return lastTurns.get(appId);
}

/** Resolves when the cloud has carried it out. What has failed stands in the chat, for another try. */
export function runBuildTurn(turn: PageTurn): Promise<void> {
  lastTurns.set(turn.appId, turn);
  const store = getDefaultStore();
  const turnAtom = buildTurnAtom(turn.appId);
  // At once: whoever runs or publishes the agent with the next click means what comes of this.
  store.set(turnAtom, (shown) => beginTurn(turn, shown));
  return new Promise((resolve) => {
    const end = (failure?: string) => {
      store.set(turnAtom, (snapshot) => snapshot && settle(snapshot, failure));
      refreshAgent(turn.appId);
      void untilBuilt(turn.appId).then(resolve);
    };
    defer(() => keepChangesOfOthers(turn))
      .pipe(switchMap((whole) => get('agentic-apps').buildAppStream(whole)))
      .subscribe({
        next(snapshot) {
          const before = store.get(turnAtom)?.versions.length ?? 0;
          store.set(turnAtom, snapshot);
          // Name, icon and instructions are there before the builder has said so.
          if (snapshot.versions.length > before) refreshAgent(turn.appId);
        },
        error: () => end(t('compare_mode_error_default')),
        complete: () => end(),
      });
  });
}

/** As long as a turn runs or has failed, nobody but this window may know of it. */
function untilBuilt(appId: string): Promise<void> {
  const store = getDefaultStore();
  const turnAtom = buildTurnAtom(appId);
  const isBuilt = () => {
    const turn = store.get(turnAtom);
    return !turn || !(turn.isStreaming || hasFailed(turn));
  };
  if (isBuilt()) return Promise.resolve();
  return new Promise((resolve) => {
    const stop = store.sub(turnAtom, () => {
      if (!isBuilt()) return;
      stop();
      resolve();
    });
  });
}

function beginTurn({ appId, priorMessages = [] }: PageTurn, shown?: BuildSnapshot): BuildSnapshot {
  return {
    isStreaming: true,
    appId,
    versions: [],
    messages: shown?.messages ?? priorMessages,
    refinementHints: [],
    attachmentsUpdatedSeq: 0,
  };
}

export function hasFailed({ isStreaming, messages }: BuildSnapshot): boolean {
  return !isStreaming && messages.at(-1)?.status === 'error';
}

/** Forgets a turn that failed only for this window: the cloud has heard of it, and knows more. */
export async function forgetKnownFailure(
  appId: string,
  readHistory: () => Promise<readonly ConversationMessage[] | undefined>,
): Promise<void> {
  const store = getDefaultStore();
  const turnAtom = buildTurnAtom(appId);
  const failed = store.get(turnAtom);
  if (!failed || !hasFailed(failed)) return;
  const countQuestions = (messages: readonly ConversationMessage[]) =>
    messages.filter(isQuestion).length;
  const known = countQuestions((await readHistory()) ?? []);
  if (known < countQuestions(failed.messages)) return;
  store.set(turnAtom, (last) => (last === failed ? undefined : last));
}

function refreshAgent(appId: string): void {
  const what = { includeVersions: true, includeHistory: true };
  void invalidateAgenticAppQueries(queryClient, [appId], what);
  // "Every Monday" is a wish, too.
  void queryClient.invalidateQueries({ queryKey: agentSchedules.queryKey });
}

/** Some servers never say that a turn is over, and a line that breaks can't. */
function settle(snapshot: BuildSnapshot, failure: string | undefined): BuildSnapshot {
  const last = snapshot.messages.at(-1);
  // What the line says of itself tells users nothing.
  const isEnded = last?.status === 'success' || (last?.status === 'error' && !failure);
  if (!last || isEnded) {
    return { ...snapshot, isStreaming: false };
  }
  const messages = [...snapshot.messages.slice(0, -1), endMessage(last, failure)];
  return { ...snapshot, isStreaming: false, messages };
}

function endMessage(message: ConversationMessage, failure?: string): ConversationMessage {
  const { messageType } = message;
  if (!failure || messageType.case !== 'assistantMessage') return { ...message, status: 'success' };
  const value = { ...messageType.value, text: failure };
  return { ...message, status: 'error', messageType: { case: 'assistantMessage', value } };
}
