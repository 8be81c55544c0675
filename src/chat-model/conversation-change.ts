import { deepEqual } from 'fast-equals';
import type { Conversation, ConversationMessage } from './conversation.ts';

type ConversationFields = Omit<Conversation, 'messages'>;

/** What makes one state of a conversation out of the one before. Small, however long the chat is. */
export interface ConversationChange {
  fields: Partial<ConversationFields>;
  /** Fields that have no value any more. */
  removed: (keyof ConversationFields)[];
  /** So many messages stay as they are; all further ones follow here. */
  keptCount: number;
  messages: MessageChange[];
}

type MessageChange =
  | { type: 'message'; message: ConversationMessage }
  /** The answer that stood there has only got longer. */
  | { type: 'longer'; text: string };

/** Messages are compared by identity: whoever changes a record makes a new one. */
export function diffConversation(
  before: Conversation | undefined,
  after: Conversation,
): ConversationChange {
  const { messages: known = [], ...old } = before ?? {};
  const { messages, ...current } = after;
  const fields = Object.fromEntries(
    Object.entries(current).filter(
      ([key, value]) => value !== undefined && !deepEqual(value, old[key as keyof typeof old]),
    ),
  );
  const removed = keysOf(old).filter((key) => old[key] !== undefined && current[key] === undefined);
  const changed = messages.findIndex((message, index) => message !== known[index]);
  const keptCount = changed < 0 ? messages.length : changed;
  return {
    fields,
    removed,
    keptCount,
    messages: messages
      .slice(keptCount)
      .map((message, index) => diffMessage(known[keptCount + index], message)),
  };
}

/** What the change leaves as it was stays the same object. */
export function applyConversationChange(
  before: Conversation | undefined,
  { fields, removed, keptCount, messages }: ConversationChange,
): Conversation {
  const known = before?.messages ?? [];
  const kept: Conversation = { messages: [], suggestedQueries: [], ...before, ...fields };
  for (const key of removed) if (key !== 'suggestedQueries') delete kept[key];
  if (messages.length === 0 && keptCount === known.length) return { ...kept, messages: known };
  kept.messages = [
    ...known.slice(0, keptCount),
    ...messages.flatMap((change, index) => applyToMessage(known[keptCount + index], change) ?? []),
  ];
  return kept;
}

function diffMessage(
  before: ConversationMessage | undefined,
  message: ConversationMessage,
): MessageChange {
  const old = before?.messageType;
  const { messageType } = message;
  if (old?.case === 'assistantMessage' && messageType.case === 'assistantMessage') {
    const { text } = messageType.value;
    const isLonger = text.length >= old.value.text.length && text.startsWith(old.value.text);
    const isOtherwiseSame =
      isLonger &&
      deepEqual(
        { ...before, timestamp: undefined, messageType: { ...old.value, text: '' } },
        { ...message, timestamp: undefined, messageType: { ...messageType.value, text: '' } },
      );
    if (isOtherwiseSame) return { type: 'longer', text: text.slice(old.value.text.length) };
  }
  return { type: 'message', message };
}

function applyToMessage(
  before: ConversationMessage | undefined,
  change: MessageChange,
): ConversationMessage | undefined {
  if (change.type === 'message') return change.message;
  if (before?.messageType.case !== 'assistantMessage') return before;
  if (!change.text) return before;
  const { value } = before.messageType;
  const longer = { ...value, text: value.text + change.text };
  return { ...before, messageType: { case: 'assistantMessage', value: longer } };
}

function keysOf<Fields extends object>(fields: Fields): (keyof Fields)[] {
  return Object.keys(fields) as (keyof Fields)[];
}
