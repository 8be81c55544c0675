/*
 * Runs a chat through successive states, sending each change from `diffConversation` to
 * `applyConversationChange` as a receiver in another process would get it. The rebuilt chat must
 * equal the sender's, and messages the change keeps must remain the receiver's own objects.
 */
import { expect, it } from 'vitest';
import type { Conversation, ConversationMessage, MessageStatus } from './conversation.ts';
import { applyConversationChange, diffConversation } from './conversation-change.ts';

const question = (text: string): ConversationMessage => ({
  id: text,
  status: 'success',
  messageType: { case: 'userMessage', value: { text, attachments: [] } },
});
/**
 * Each call builds a new `cited` array, so two answers match only by deep comparison. The
 * 400-character body stands for what a longer text must not send again.
 */
const answer = (text: string, status: MessageStatus = 'streaming'): ConversationMessage => ({
  id: 'answer',
  status,
  messageType: {
    case: 'assistantMessage',
    value: { text, cited: [{ uuid: 'plan', body: 'long'.repeat(100) }], context: [] },
  },
});

it('each state follows from the one before, and what stays is the same object', () => {
  const [first, second] = [question('one'), question('two')];
  const base = { suggestedQueries: [] };
  const states: Conversation[] = [
    { ...base, messages: [] },
    { ...base, messages: [first, second], title: 'Chat' },
    { ...base, messages: [first, second, answer('The')], progressUpdates: [] },
    { ...base, messages: [first, second, answer('The plan')], progressUpdates: [] },
    { ...base, messages: [first, second, answer('A plan')], title: 'New name' },
    { messages: [first, answer('A plan', 'success')], suggestedQueries: [{ text: 'three' }] },
    { ...base, messages: [] },
  ];
  let before: Conversation | undefined;
  let shown: Conversation | undefined;
  for (const state of states) {
    const change = diffConversation(before, state);
    // The clone shares no objects with the sender, so any identity found below comes from `shown`.
    const next = applyConversationChange(shown, structuredClone(change));
    expect(next).toEqual(state);
    const kept = Math.min(change.keptCount, next.messages.length);
    for (let index = 0; index < kept; index += 1) {
      expect(next.messages[index]).toBe(shown?.messages[index]);
    }
    // The sender's originals and the receiver's copies advance separately, because the diff
    // compares messages by identity.
    before = state;
    shown = next;
  }
});

it('a growing answer sends only its new words', () => {
  const before = { messages: [question('one'), answer('The')], suggestedQueries: [] };
  // Reusing the question object gives a `keptCount` of 1.
  const after = { ...before, messages: [before.messages[0] ?? answer(''), answer('The plan')] };
  expect(diffConversation(before, after)).toEqual({
    fields: {},
    removed: [],
    keptCount: 1,
    messages: [{ type: 'longer', text: ' plan' }],
  });
});
