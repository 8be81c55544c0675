import { readAgentRun } from '#chat-model/agent-run-context.ts';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { isQuestion } from '#chat-model/last-turn.ts';
import { getp } from '#mesh/services.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';

/** Milliseconds. Without an answer of the cloud's, the question is shown as it was left. */
const patience = 3000;
/** Milliseconds that this machine's clock and the cloud's may differ by. */
const clockDifference = 10 * 60_000;

/**
 * The chat of a question that was asked while the cloud was away, or just before Vesk ended: no list of runs leads
 * to it. If the cloud has heard it after all, its run has the answer, and the chat goes.
 */
export async function findUnheardQuestion(appId: string): Promise<string | undefined> {
  const service = getp('conversation');
  const unheard = await service.getUnheardConversations();
  const asked = unheard.find(({ clientContext }) => readAgentRun(clientContext)?.appId === appId);
  const question = asked?.messages.find(isQuestion);
  if (!asked || !question) return asked?.id;
  const isHeard = await withTimeLimit(hasRun(appId, question), patience).catch(() => false);
  if (!isHeard) return asked.id;
  await service.deleteConversations([asked.id]);
  return undefined;
}

async function hasRun(appId: string, question: ConversationMessage): Promise<boolean> {
  const askedAt = question.timestamp?.getTime() ?? 0;
  const { runs } = await getp('agentic-apps').listAppRuns(appId);
  for (const { conversationId, scheduleId, startedAtMs } of runs) {
    if (!conversationId || scheduleId || Math.abs(startedAtMs - askedAt) > clockDifference)
      continue;
    const { messages } = await getp('conversation').getConversationByServerId(conversationId);
    if (textOf(messages.find(isQuestion)) === textOf(question)) return true;
  }
  return false;
}

function textOf(message: ConversationMessage | undefined): string | undefined {
  return message?.messageType.value?.text;
}
