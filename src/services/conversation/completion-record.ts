/*
 * Turns a question and the snapshot that answered it into one plain record for the developers'
 * log. Secret answers are hidden in the snapshot and card values dropped from the question before
 * the request is rebuilt from it, so the request has a card's keys without their values.
 * Everything then passes through JSON text.
 */
import { toJson } from '@bufbuild/protobuf';
import { base64Encode } from '@bufbuild/protobuf/wire';
import { type AnswerQuestion, toConversationArguments } from '#chat-model/answer-question.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { ConversationsUserRequestSchema } from '#schemas/conversation.ts';
import { buildConversationsUserRequest } from '#services/hvk-api/answers/conversation-request.ts';
import type { ConversationSnapshot } from '#services/hvk-api/contract.ts';
import { withoutSecrets } from './chat-diagnostics.ts';
import type { CompletionRecord } from './contract.ts';

const log = tagged('service-conversation');

/** A finished answer as developers read it on this machine. */
export function createCompletionRecord(
  question: AnswerQuestion,
  snapshot: ConversationSnapshot,
): CompletionRecord {
  const { unprocessedResponse: response, ...result } = withoutSecrets(snapshot);
  // withoutSecrets leaves an absent response absent, so this check also works after it.
  if (!response) throw new Error('No unprocessed response');
  const { flairAction } = question;
  const params = {
    ...question,
    // What the user enters on a card may be secret.
    flairAction: flairAction && {
      ...flairAction,
      params: flairAction.params?.map(({ key }) => ({ key })),
    },
  };
  const request = buildConversationsUserRequest(...toConversationArguments(params));
  log.infoRemoteNoPii('getConversationResponse completion', {
    conversationId: result.serverConversationId,
    requestId: result.assistRequestId,
    messageCount: result.messages.length,
    attachmentCount: question.attachments?.length ?? 0,
  });
  return toPlainData({
    params,
    result,
    request,
    rawRequest: toJson(ConversationsUserRequestSchema, request),
    response,
  }) as CompletionRecord;
}

/** The same data for the database, without numbers and bytes that JSON doesn't know. */
function toPlainData(value: object): unknown {
  // JSON.stringify throws on a bigint, so 10n becomes "10". A Uint8Array would turn into an object
  // with one key per byte, so it becomes base64 text. Object fields that are undefined drop out.
  const text = JSON.stringify(value, (_, field: unknown) => {
    if (typeof field === 'bigint') return String(field);
    return field instanceof Uint8Array ? base64Encode(field) : field;
  });
  return JSON.parse(text);
}
