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
  return mapDocuments(messages, (document, isGiven) => {
    const { uuid, body, documentContent } = document;
    if (!uuid || (body.length < longText && !documentContent)) return document;
    if (known.has(uuid)) return { ...document, body: '', documentContent: undefined };
    if (isGiven) known.add(uuid);
    return document;
  });
}

/**
 * For clients that have nothing of the chat yet. Only what a client has given once is filled in: of documents in the
 * cloud it gives no more than the id, and each question is about what they say by then.
 */
export function fillRepeatedTexts(messages: Messages): ConversationMessageProto[] {
  const known = new Map<string, DocumentInfo>();
  return mapDocuments(messages, (document, isGiven) => {
    const { uuid, body, documentContent } = document;
    const first = known.get(uuid);
    if (isGiven && (body || documentContent)) known.set(uuid, document);
    else if (!body && !documentContent && uuid && first) {
      return { ...document, body: first.body, documentContent: first.documentContent };
    }
    return document;
  });
}

function mapDocuments(
  messages: Messages,
  change: (document: DocumentInfo, isGiven: boolean) => DocumentInfo,
): ConversationMessageProto[] {
  return messages.map((message) => {
    const { messageType } = message;
    if (messageType.case === 'userMessage') {
      const attachments = messageType.value.attachments.map((document) => change(document, true));
      return {
        ...message,
        messageType: { ...messageType, value: { ...messageType.value, attachments } },
      };
    }
    if (messageType.case !== 'assistantMessage') return message;
    const cited = messageType.value.cited.map((document) => change(document, false));
    const context = messageType.value.context.map((document) => change(document, false));
    return {
      ...message,
      messageType: { ...messageType, value: { ...messageType.value, cited, context } },
    };
  });
}
