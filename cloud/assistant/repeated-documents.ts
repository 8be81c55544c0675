import type { ConversationMessageProto, DocumentInfo } from '#schemas/conversation.ts';

type Messages = readonly ConversationMessageProto[];

/** Characters. What is shorter costs nobody any time. */
const longText = 5000;

/**
 * Each question brings the files of those before it along, and each answer cites them. A long text stays only where
 * it stands first: with a copy for each message, a chat about one file would soon take seconds for every answer.
 * Clients fill the gaps from what they have.
 */
export function leaveOutRepeatedTexts(messages: Messages): ConversationMessageProto[] {
  const known = new Set<string>();
  return mapDocuments(messages, (document) => {
    const { uuid, body, documentContent } = document;
    if (!uuid || (body.length < longText && !documentContent)) return document;
    if (known.has(uuid)) return { ...document, body: '', documentContent: undefined };
    known.add(uuid);
    return document;
  });
}

/** For clients that have nothing of the chat yet. */
export function fillRepeatedTexts(messages: Messages): ConversationMessageProto[] {
  const known = new Map<string, DocumentInfo>();
  return mapDocuments(messages, (document) => {
    const { uuid, body, documentContent } = document;
    const first = known.get(uuid);
    if (body || documentContent) known.set(uuid, document);
    else if (uuid && first) {
      return { ...document, body: first.body, documentContent: first.documentContent };
    }
    return document;
  });
}

function mapDocuments(
  messages: Messages,
  change: (document: DocumentInfo) => DocumentInfo,
): ConversationMessageProto[] {
  return messages.map((message) => {
    const { messageType } = message;
    if (messageType.case === 'userMessage') {
      const attachments = messageType.value.attachments.map(change);
      return {
        ...message,
        messageType: { ...messageType, value: { ...messageType.value, attachments } },
      };
    }
    if (messageType.case !== 'assistantMessage') return message;
    const cited = messageType.value.cited.map(change);
    const context = messageType.value.context.map(change);
    return {
      ...message,
      messageType: { ...messageType, value: { ...messageType.value, cited, context } },
    };
  });
}
