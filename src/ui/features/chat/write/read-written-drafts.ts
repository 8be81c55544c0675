import type { ConversationMessage } from '#chat-model/conversation.ts';
import { isQuestion } from '#chat-model/last-turn.ts';
import { isRecord } from '#mesh/is-record.ts';
import type { WrittenDraft } from '#ui/features/compose/entry.ts';

/**
 * What the answers have made of the draft: each question has told the assistant how it stood then. So a
 * chat has its versions wherever it is opened.
 */
export function readWrittenDrafts(
  messages: readonly ConversationMessage[],
  draft: string,
): WrittenDraft[] {
  const written: WrittenDraft[] = [];
  let before = '';
  let answer: ConversationMessage | undefined;
  const endAnswer = (markdown: string) => {
    const { id: answerId, timestamp } = answer ?? {};
    const time = timestamp?.getTime() ?? Date.now();
    if (answerId) written.push({ answerId, before, markdown, time });
    before = markdown;
    answer = undefined;
  };
  for (const message of messages) {
    const { messageType } = message;
    if (messageType.case === 'assistantMessage') answer = message;
    const told = messageType.case === 'userMessage' && readDraft(messageType.value.agentPayload);
    if (typeof told === 'string') endAnswer(told);
  }
  endAnswer(draft);
  return written;
}

/** The draft as the last question has told it. */
export function readToldDraft(messages: readonly ConversationMessage[]): string {
  const question = messages.findLast(isQuestion);
  return question?.messageType.case === 'userMessage'
    ? (readDraft(question.messageType.value.agentPayload) ?? '')
    : '';
}

/** Undefined where nobody has told of it. */
function readDraft(agentPayload = ''): string | undefined {
  try {
    const payload: unknown = JSON.parse(agentPayload);
    const { markdownContent } = isRecord(payload) ? payload : {};
    return typeof markdownContent === 'string' ? markdownContent : undefined;
  } catch {
    return undefined;
  }
}
