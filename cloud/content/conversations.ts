/*
 * Streams the assistant's replies to the application. An answer is worked out completely first and
 * then sent in growing pieces. Each message of that stream carries the whole conversation so far,
 * not just the addition, so the receiver can replace what it shows. Nothing of the talk is stored
 * here: the history comes in with the request and goes back out with the answer.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { timestampNow } from '@bufbuild/protobuf/wkt';
import type { HandlerContext } from '@connectrpc/connect';
import {
  type ConversationMessageProto,
  ConversationMessageProtoSchema,
  type ConversationStreamResponseSchema,
  Conversations,
  type ConversationsUserRequest,
  ProgressUpdateSchema,
  ProgressUpdateStep,
  type QuerySuggestionsRequest,
  type QuerySuggestionsStreamResponseSchema,
} from '#schemas/conversation.ts';
import type { CloudPart } from '../cloud-part.ts';
import { requestContextOf } from '../request-context.ts';
import { type Answer, answerQuestion } from './answer-question.ts';
import { suggestQuestions } from './suggest-questions.ts';

/** Milliseconds between two pieces of an answer, so that it is seen to grow. */
const writingPaceMs = 15;

/** The assistant. */
export const conversations: CloudPart = {
  services(router) {
    router.service(Conversations, { getConversationResponse, genQuerySuggestions });
  },
};

async function* getConversationResponse(
  request: ConversationsUserRequest,
  handlerContext: HandlerContext,
): AsyncIterable<MessageInitShape<typeof ConversationStreamResponseSchema>> {
  const context = requestContextOf(handlerContext);
  const { text = '', attachments = [] } = request.userMessage ?? {};
  // `||` replaces an empty id as well as a missing one. The message is built once, so its id and
  // timestamp stay the same throughout the stream.
  const question = create(ConversationMessageProtoSchema, {
    id: request.clientMessageId || randomUUID(),
    timestamp: timestampNow(),
    messageType: request.userMessage && { case: 'userMessage', value: request.userMessage },
  });
  const history = request.history.map((message) => ({
    ...message,
    id: message.id || randomUUID(),
  }));
  let steps = [step(ProgressUpdateStep.STEP_SEARCH, 'Looking through your documents')];
  const conversation = {
    conversationId: request.conversationId || randomUUID(),
    requestId: context.requestId,
    spanId: randomUUID(),
    title: titleOf([...history, question]),
  };
  // Sent before the search begins, so that the question and the first step can show while the
  // answer is worked out.
  yield { ...conversation, messages: [...history, question], progressUpdates: steps };

  const { cited, followUps, ...answer } = await answerQuestion({ text, attachments }, context);
  // A new array instead of a push, so that the one already yielded doesn't change afterwards.
  steps = [...steps, step(ProgressUpdateStep.STEP_RESPONSE_GENERATION_FROM_LLM, 'Writing', cited)];
  // One id for all pieces: with a new one each time, a growing answer would look like many
  // messages.
  const answerId = randomUUID();
  const withAnswer = (written: string) => ({
    ...conversation,
    progressUpdates: steps,
    messages: [
      ...history,
      question,
      create(ConversationMessageProtoSchema, {
        id: answerId,
        timestamp: question.timestamp,
        messageType: { case: 'assistantMessage', value: { text: written, cited } },
      }),
    ],
  });
  for (const written of growing(answer.text)) {
    yield withAnswer(written);
    // An aborted request makes this wait reject, which ends the generator instead of writing on
    // for nobody.
    await setTimeout(writingPaceMs, undefined, { signal: context.signal });
  }
  steps = [...steps, step(ProgressUpdateStep.STEP_SUGGESTED_QUERIES_GENERATION, 'Done')];
  const suggestedQueries = followUps.map((followUp) => ({ text: followUp }));
  // The pieces stop short of the end, so the whole text comes only here. An answer of up to four
  // words has no earlier piece at all.
  yield { ...withAnswer(answer.text), suggestedQueries };
}

async function* genQuerySuggestions(
  request: QuerySuggestionsRequest,
  handlerContext: HandlerContext,
): AsyncIterable<MessageInitShape<typeof QuerySuggestionsStreamResponseSchema>> {
  const context = requestContextOf(handlerContext);
  const suggestions = await suggestQuestions(request, context);
  // Zero or less means no limit.
  const count = request.maxSuggestions > 0 ? request.maxSuggestions : suggestions.length;
  yield { requestId: context.requestId, querySuggestions: suggestions.slice(0, count) };
}

function step(number: ProgressUpdateStep, message: string, documents: Answer['cited'] = []) {
  const terminal = number === ProgressUpdateStep.STEP_SUGGESTED_QUERIES_GENERATION;
  return create(ProgressUpdateSchema, { step: number, message, context: { documents }, terminal });
}

/** The text up to every fourth word, without its end. */
function* growing(text: string): Iterable<string> {
  const ends = [...text.matchAll(/\s+/g)].map(({ index }) => index);
  // Ten words have nine gaps, so the pieces end at the fourth and the eighth gap, with four and
  // eight words.
  for (let word = 3; word < ends.length; word += 4) yield text.slice(0, ends[word]);
}

/** The user's first question, as far as a title goes. */
function titleOf(messages: readonly ConversationMessageProto[]): string {
  const [first] = messages.flatMap(({ messageType }) =>
    messageType.case === 'userMessage' ? messageType.value.text : [],
  );
  const [line = ''] = first?.trim().split('\n') ?? [];
  // 59 characters and the ellipsis make 60 at most.
  return line.length > 60 ? `${line.slice(0, 59).trimEnd()}…` : line;
}
