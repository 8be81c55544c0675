import { create } from '@bufbuild/protobuf';
import type { ConversationMessageRecord } from '#api/records/conversation.ts';
import {
  AssistantMessageProtoSchema,
  ConversationMessageProtoSchema,
  type DocumentInfo,
  DocumentInfoSchema,
  UserMessageProtoSchema,
} from '#schemas/conversation.ts';
import { fromTaggedJson, toTaggedJson } from '#schemas/tagged-json.ts';
import { isInstruction } from './agent-instructions.ts';

/**
 * What others may read of a chat: the words that stand there, and the names of files. Questions also tell the
 * assistant things that nobody sees, such as the draft as it was then or the whole template.
 */
export function toSharedMessages(
  records: readonly ConversationMessageRecord[],
): ConversationMessageRecord[] {
  return records.flatMap((record) => {
    const { id, timestamp, messageType } = fromTaggedJson(ConversationMessageProtoSchema, record);
    const share = (shown: typeof messageType) => {
      const message = create(ConversationMessageProtoSchema, { id, messageType: shown });
      return toTaggedJson(ConversationMessageProtoSchema, { ...message, timestamp });
    };
    if (messageType.case === 'userMessage') {
      const { text, attachments, agentIds, llmIgnore, flairAction } = messageType.value;
      if (isInstruction(text)) return [];
      const shown = { text, attachments: attachments.map(toName), agentIds, llmIgnore };
      const value = { ...create(UserMessageProtoSchema, shown), flairAction };
      return share({ case: 'userMessage', value });
    }
    if (messageType.case !== 'assistantMessage') return [];
    // What the assistant wants to do with the owner's files is not for readers to allow.
    const { text, format, cited, agentId, flair } = messageType.value;
    const shown = { text, format, cited: cited.map(toName), agentId };
    const value = { ...create(AssistantMessageProtoSchema, shown), flair };
    return share({ case: 'assistantMessage', value });
  });
}

/** A document without what is in it, who has it and where it lies on the owner's machine. */
export function toName(document: DocumentInfo): DocumentInfo {
  const { title, url, uuid, index, lastUpdatedMs, brandedType } = document;
  const { connectorInfo, fileTypeInfo, citationType, inclusionType, citationInfos } = document;
  const name = create(DocumentInfoSchema, {
    title,
    url: /^https?:/i.test(url) ? url : '',
    uuid,
    index,
    lastUpdatedMs,
    brandedType,
    citationType,
    inclusionType,
    citationInfos: citationInfos.map(({ citationId }) => ({ citationId })),
  });
  return { ...name, connectorInfo, fileTypeInfo };
}
