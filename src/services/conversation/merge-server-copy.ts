import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import { createErrorMessage, keepDetails } from './fold-messages.ts';

/** The cloud's copy of a conversation, and how far it can be trusted to have all that was heard here. */
export interface ServerCopy {
  conversation: Conversation;
  /** The last answer is only half there. */
  isCutOff?: boolean | undefined;
  /** By the cloud's clock, which also gives messages their times. */
  changedAt?: Date | undefined;
}

/**
 * The cloud's copy, with what only this machine knows: manual messages and questions that haven't got through,
 * words that the cloud hasn't stored yet, a draft that it hasn't taken, and details of the last answer.
 */
export function mergeServerCopy(
  copy: ServerCopy,
  local: Conversation | undefined,
  id: string,
): Conversation {
  const { conversation: server, isCutOff = false } = copy;
  const merged = { ...server, clientConversationId: server.clientConversationId || id };
  if (!local) return isCutOff ? withNotice(merged) : merged;
  merged.messages = [
    ...keepDetails(local.messages, keepLongerAnswers(server.messages, local.messages)),
    ...localTail(copy, local.messages),
  ];
  merged.stackId ||= local.stackId;
  merged.title ||= local.title;
  merged.clientContext ??= local.clientContext;
  // Another machine may have overwritten one that the cloud has only just taken.
  if (local.isDirty || local.draftBase !== undefined) {
    merged.markdownDraft = local.markdownDraft;
    merged.isDirty = local.isDirty;
    merged.draftBase = local.draftBase;
  }
  if (merged.messages.length === local.messages.length) {
    merged.suggestedQueries = local.suggestedQueries;
    merged.progressUpdates = local.progressUpdates;
    merged.assistRequestId = local.assistRequestId;
    merged.spanId = local.spanId;
    merged.braintrustProjectName = local.braintrustProjectName;
  }
  return merged;
}

function withNotice(conversation: Conversation): Conversation {
  const notice = createErrorMessage('compose_chat_error_connection');
  return { ...conversation, messages: [...conversation.messages, notice] };
}

/** An answer never takes words back: where this machine has heard more of it, the copy is an older one. */
function keepLongerAnswers(
  server: readonly ConversationMessage[],
  local: readonly ConversationMessage[],
): ConversationMessage[] {
  const known = new Map(local.map((message) => [message.id, message]));
  return server.map((message) => {
    const here = known.get(message.id);
    if (here?.messageType.case !== 'assistantMessage') return message;
    const [text = '', heard = ''] = [textOf(message), textOf(here)];
    const isOlder = heard.length > text.length && heard.startsWith(text);
    return isOlder ? { ...here, status: message.status } : message;
  });
}

/** What follows here after the last message that both have. */
function localTail(
  { conversation: { messages: server }, isCutOff = false, changedAt }: ServerCopy,
  local: readonly ConversationMessage[],
): ConversationMessage[] {
  const serverIds = new Set(server.map(({ id }) => id));
  const localIds = new Set(local.map(({ id }) => id));
  const lastShared = local.findLastIndex(({ id }) => id && serverIds.has(id));
  const news = server.filter(({ id }) => !localIds.has(id));
  const [answer] = local.slice(lastShared, lastShared + 1);
  const stored = server.find(({ id }) => id === answer?.id);
  const text = stored && textOf(stored);
  // An interrupted answer may have got a few words further there: its notice stays as long as it breaks off.
  const isSameAnswer = text === (answer && textOf(answer)) || breaksOff(text);
  let isOpen = isCutOff || (news.length === 0 && isSameAnswer);
  return local.slice(lastShared + 1).flatMap((message) => {
    // The notice belongs to the question or the answer before it.
    if (message.status === 'error') return isOpen ? message : [];
    if (!isFromHere(message)) {
      isOpen = isCutOff;
      return isNewerThan(changedAt, message) ? { ...message, status: 'success' } : [];
    }
    const place = news.findIndex((other) => isSame(other, message));
    if (place >= 0) news.splice(place, 1);
    if (message.messageType.case === 'userMessage') isOpen = isCutOff || place < 0;
    return place < 0 ? message : [];
  });
}

/** The cloud gives ids of its own to what has got through. */
function isSame(one: ConversationMessage, other: ConversationMessage): boolean {
  return one.messageType.case === other.messageType.case && textOf(one) === textOf(other);
}

/** What the cloud has said since it stored the copy. Anything older has been replaced by the user elsewhere. */
function isNewerThan(time: Date | undefined, { timestamp }: ConversationMessage): boolean {
  return time !== undefined && timestamp !== undefined && timestamp > time;
}

/** An answer that ends in the middle of a sentence isn't whole, whoever has written it down. */
function breaksOff(text = ''): boolean {
  return /[\p{L}\p{N},]\s*$/u.test(text);
}

function textOf({ messageType }: ConversationMessage): string | undefined {
  return messageType.value?.text;
}
