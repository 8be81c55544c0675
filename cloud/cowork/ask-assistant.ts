import { create } from '@bufbuild/protobuf';
import {
  type ConversationMessageProto,
  ConversationMessageProtoSchema,
  DocumentInfoSchema,
  UserMessageProtoSchema,
} from '#schemas/conversation.ts';
import type { Answer } from '../assistant/answer.ts';
import { answerQuestion } from '../assistant/answer-question.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import type { RequestContext } from '../request-context.ts';

/**
 * What the assistant of the chats says. With a draft, which may be empty, it writes; with a folder, it
 * speaks of what is in there; with a topic, it takes that for what the talk is about. What the user has said in
 * their own words says in which language.
 */
export function askAssistant(
  text: string,
  context: RequestContext,
  {
    draft,
    folder,
    topic,
    ownWords,
  }: { draft?: string; folder?: string; topic?: string; ownWords?: string } = {},
): Pick<Answer, 'text' | 'draft' | 'cited'> {
  const entry = folder ? new CloudFiles(context.store).find(folder) : undefined;
  const message = create(UserMessageProtoSchema, {
    ...(ownWords === undefined ? { text } : { text: ownWords, rephrased: text }),
    agentIds: draft === undefined ? [] : ['write'],
    attachments: entry ? [create(DocumentInfoSchema, { uuid: entry.id })] : [],
  });
  const history = topic ? [speakOf(topic)] : [];
  const question = { text, message, history, draft: draft ?? '', cardTypes: [] };
  const answer = answerQuestion(question, context);
  return { ...answer, text: withoutMarks(answer.text) };
}

function speakOf(topic: string): ConversationMessageProto {
  const cited = [{ parent: { displayName: topic } }];
  const messageType = { case: 'assistantMessage', value: { cited } } as const;
  return create(ConversationMessageProtoSchema, { messageType });
}

/** Takes the numbers of sources out: nobody sees here which documents they stand for. */
function withoutMarks(text: string): string {
  return text.replace(/ ?\[\d+\]/g, '');
}
