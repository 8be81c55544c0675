/*
 * Converts chat messages between the protobuf form that the assistant speaks and the plain form
 * that chats store. Incoming messages go through messageFromProto, which strips them down to
 * values that can be kept as JSON, apart from the timestamp's Date; messageToProto rebuilds the
 * protobuf form when the history is sent again. The two switches mirror each other, so a field
 * that has to survive the round trip must be handled in both. Progress updates and JSON answers
 * are converted in one direction only.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { type Timestamp, timestampFromMs } from '@bufbuild/protobuf/wkt';
import { isRecord } from '#mesh/is-record.ts';
import {
  AssistantMessageProto_Format,
  type ConversationMessageProto,
  ConversationMessageProtoSchema,
  type ProgressUpdate as ProgressUpdateProto,
} from '#schemas/conversation.ts';
import { FlairActionSchema } from '#schemas/flair.ts';
import { fromTaggedJson, toTaggedJson } from '#schemas/tagged-json.ts';
import type { AnswerMessage } from '#services/hvk-api/contract.ts';
import type {
  AnswerJsonContent,
  AnswerPerson,
  ConversationMessage,
  MessageStatus,
  MessageType,
  ProgressUpdate,
} from './conversation.ts';
import { documentInfoToSource } from './document-info-to-source.ts';
import { flairEnvelopeFromJson, flairEnvelopeToJson } from './flair.ts';
import { parseDocumentsJson } from './parse-documents-json.ts';
import { documentInfoToProto } from './source-to-document-info.ts';

type MessageInit = MessageInitShape<typeof ConversationMessageProtoSchema>;

/** A message as the assistant sends it, as chats keep it. */
export function messageFromProto(
  message: AnswerMessage,
  status: MessageStatus,
): ConversationMessage {
  const { id, timestamp, messageType, _jsonContent: jsonContent } = message;
  return {
    id,
    timestamp: timestampToDate(timestamp),
    status,
    messageType: toMessageType(messageType),
    ...(jsonContent && { jsonContent: toJsonContent(jsonContent) }),
  };
}

function toMessageType(type: ConversationMessageProto['messageType']): MessageType {
  switch (type.case) {
    case 'systemMessage':
      return { case: type.case, value: { text: type.value.text } };
    case 'userMessage': {
      // The type name is taken out because the rest is spread into the stored value, which is to
      // be plain data. Fields that need no conversion pass through with the spread.
      const { $typeName: _, attachments, flairAction, ...value } = type.value;
      return {
        case: type.case,
        value: {
          ...value,
          attachments: attachments.map(documentInfoToSource),
          ...(flairAction && { flairAction: toTaggedJson(FlairActionSchema, flairAction) }),
        },
      };
    }
    case 'assistantMessage': {
      // Tool calls change shape: { id: 't', name: 'move_files', arguments } is stored as { id:
      // 't', function: { name: 'move_files', arguments } }. The way back flattens them again.
      const { text, isCached, cited, context, agentId, format, toolCalls, flair } = type.value;
      return {
        case: type.case,
        value: {
          text,
          isCached,
          cited: cited.map(documentInfoToSource),
          context: context.map(documentInfoToSource),
          agentId,
          format,
          toolCalls: toolCalls.map((call) => ({
            id: call.id,
            function: { name: call.name, arguments: call.arguments },
          })),
          flair: flair.map(flairEnvelopeToJson),
        },
      };
    }
    case 'toolMessage': {
      // The content is stored twice, also as text. Only content goes back to the assistant.
      const { toolCallId, name, content, arguments: argumentText } = type.value;
      const value = { toolCallId, name, content, text: content, arguments: argumentText };
      return { case: type.case, value };
    }
    default:
      // Reached for a message without a case, too. It is kept with its id and timestamp rather
      // than dropped.
      return { case: undefined };
  }
}

/** A message of the history, as the assistant takes it. Fails for a kind that it doesn't know. */
export function messageToProto(message: ConversationMessage): ConversationMessageProto {
  const { id, timestamp } = message;
  return create(ConversationMessageProtoSchema, {
    id,
    timestamp: timestamp && timestampFromMs(timestamp.getTime()),
    messageType: toMessageTypeProto(message.messageType),
  });
}

function toMessageTypeProto(type: MessageType): MessageInit['messageType'] {
  switch (type.case) {
    // A message without a case is valid and goes back as it came; it must not reach the error
    // below.
    case undefined:
      return type;
    case 'systemMessage':
      return { case: type.case, value: { text: type.value.text } };
    case 'userMessage': {
      // Fields are picked by name, since stored messages can hold more than the history takes,
      // such as the agentIds and stackIdScope of a pending question.
      const { text, rephrased, llmIgnore, attachments, agentPayload, kqzSearchScope, flairAction } =
        type.value;
      return {
        case: type.case,
        value: {
          text,
          rephrased,
          llmIgnore,
          attachments: attachments.map(documentInfoToProto),
          agentPayload,
          kqzSearchScope,
          flairAction: flairAction && fromTaggedJson(FlairActionSchema, flairAction),
        },
      };
    }
    case 'assistantMessage': {
      // Tool calls and flair may be missing, as in a pending assistant message, hence the optional
      // calls below. Any format that is set goes out as JSON; an unset or zero one passes
      // unchanged.
      const { text, isCached, cited, context, agentId, format, toolCalls, flair } = type.value;
      return {
        case: type.case,
        value: {
          text,
          isCached,
          cited: cited.map(documentInfoToProto),
          context: context.map(documentInfoToProto),
          agentId,
          format: format && AssistantMessageProto_Format.JSON,
          toolCalls: toolCalls?.map((call) => ({ id: call.id, ...call.function })),
          flair: flair?.map(flairEnvelopeFromJson),
        },
      };
    }
    case 'toolMessage': {
      const { toolCallId, name, content, arguments: argumentText } = type.value;
      return { case: type.case, value: { toolCallId, name, content, arguments: argumentText } };
    }
    default:
      // The satisfies check stops compilation when MessageType gains a case that isn't handled
      // above. At run time, a stored message of an unknown kind ends here.
      throw new Error(`Unexpected message type: ${(type satisfies never as MessageType).case}`);
  }
}

export function progressUpdateFromProto(
  update: Omit<ProgressUpdateProto, '$typeName'>,
): ProgressUpdate {
  const { step, message, description, context, agentId, terminal } = update;
  // An update without context gives an empty list, so readers needn't tell the two apart.
  const documents = context?.documents ?? [];
  return {
    step,
    message,
    description,
    context: documents.map(documentInfoToSource),
    agentId,
    terminal,
  };
}

export function timestampToDate(timestamp: Timestamp | undefined): Date | undefined {
  if (!timestamp) return undefined;
  // Seconds arrive as a bigint and must become a number before the sum. Parts of a millisecond are
  // cut off: 2 seconds and 1,999,999 nanos give 2001.
  return new Date(Number(timestamp.seconds) * 1000 + Math.floor(timestamp.nanos / 1_000_000));
}

function toJsonContent(content: AnswerJsonContent): AnswerJsonContent {
  const { people } = content;
  // Without a usable people record, the same object is returned, not a copy. Otherwise just people
  // is replaced, and the other keys of the content stay.
  if (!isRecord(people)) return content;
  const entries = Object.entries(people).map(([name, person]) => [name, toPerson(person)]);
  return { ...content, people: Object.fromEntries(entries) };
}

/** Other entries than those with documents stay as they are. */
function toPerson(person: unknown): AnswerPerson | unknown {
  if (!isRecord(person) || !Array.isArray(person.documents)) return person;
  // These defaults stand in for undefined only, so null stays null. Keys of the person that aren't
  // named here are left out of the result.
  const { documents, total_count = 0, showing_count = 0, email, profile_image_url = '' } = person;
  return {
    documents: parseDocumentsJson(documents),
    total_count,
    showing_count,
    email,
    profile_image_url,
  };
}
