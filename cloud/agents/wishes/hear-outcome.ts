import { create } from '@bufbuild/protobuf';
import { ConversationMessageProtoSchema } from '#schemas/conversation.ts';
import type { Question } from '../../assistant/answer.ts';

/**
 * Runs take nothing but words, also for what came of a tool: it gets its place in the talk. Undefined when the user
 * says something else.
 */
export function hearOutcome(question: Question): Question | undefined {
  const { history, message } = question;
  const last = history.at(-1)?.messageType;
  const call = last?.case === 'assistantMessage' ? last.value.toolCalls.at(-1) : undefined;
  const isReply = call?.name === 'ask_clarification' && message.text !== '';
  if (!call || !(isReply || outcome.test(message.text))) return undefined;
  const value = { toolCallId: call.id, name: call.name, content: message.text };
  const told = create(ConversationMessageProtoSchema, {
    messageType: { case: 'toolMessage', value },
  });
  return {
    ...question,
    history: [...history, told],
    message: isReply ? message : { ...message, text: '' },
  };
}

const outcome =
  /^(?:Folder (?:created|exists)|Moved|Copied|Renamed|Deleted|Cancelled by the user|Error running tool call)\b/;
