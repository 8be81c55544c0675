import type { ConversationMessageProto } from '#schemas/conversation.ts';

type Messages = readonly ConversationMessageProto[];

/**
 * What was said before a question. The client's copy may hold messages that exist only there, the stored one those
 * that came from another device: what either side has stays.
 *
 * @param asked the text of the question. Asked again in place of the last turn, it replaces that.
 */
export function joinHistory(stored: Messages, sent: Messages, asked: string): Messages {
  if (sent.length === 0) return stored;
  const known = nameKnown(stored, sent);
  const sentById = new Map(known.map((message) => [message.id, message]));
  const lastShared = stored.findLastIndex(({ id }) => sentById.has(id));
  const later = stored.slice(lastShared + 1);
  const isReplaced = textOf(later[0]) === asked && later.filter(isQuestion).length === 1;
  const joined = (isReplaced ? stored.slice(0, lastShared + 1) : stored).map((message) =>
    laterCopy(message, sentById.get(message.id)),
  );
  known.forEach((message, index) => {
    if (joined.some(({ id }) => id === message.id)) return;
    const before = known[index - 1];
    joined.splice(joined.findIndex(({ id }) => id === before?.id) + 1, 0, message);
  });
  return joined;
}

/**
 * A turn in a conversation that may have gone on elsewhere meanwhile. Without its question, which was replaced,
 * the answer has no place there.
 */
export function placeAnswer(
  stored: Messages,
  question: ConversationMessageProto,
  answer: ConversationMessageProto,
): Messages {
  const place = stored.findIndex(({ id }) => id === question.id);
  if (place < 0) return stored;
  if (stored.some(({ id }) => id === answer.id)) {
    return stored.map((message) =>
      message.id === answer.id ? laterCopy(message, answer) : message,
    );
  }
  return stored.toSpliced(place + 1, 0, answer);
}

/** Clients don't know the ids of messages whose answer they have never heard. */
function nameKnown(stored: Messages, sent: Messages): Messages {
  const ids = new Set(sent.map(({ id }) => id));
  const unnamed = stored.filter(({ id }) => !ids.has(id));
  return sent.map((message) => {
    if (message.id) return message;
    const place = unnamed.findIndex(
      (other) =>
        other.messageType.case === message.messageType.case && textOf(other) === textOf(message),
    );
    const [same] = place < 0 ? [] : unnamed.splice(place, 1);
    return { ...message, id: same?.id ?? crypto.randomUUID() };
  });
}

/** An answer only gets longer. Of everything else, the client has the last word. */
function laterCopy(
  stored: ConversationMessageProto,
  sent: ConversationMessageProto | undefined,
): ConversationMessageProto {
  if (!sent) return stored;
  const isAnswer = stored.messageType.case === 'assistantMessage';
  const isLonger = isAnswer && (textOf(stored) ?? '').length > (textOf(sent) ?? '').length;
  return isLonger ? stored : sent;
}

function isQuestion({ messageType }: ConversationMessageProto): boolean {
  return messageType.case === 'userMessage';
}

function textOf(message: ConversationMessageProto | undefined): string | undefined {
  const { value } = message?.messageType ?? {};
  return value && 'text' in value ? value.text : undefined;
}
