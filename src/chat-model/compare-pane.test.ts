/*
 * Runs one answer through the stages of a comparison and checks the status that its pane shows.
 * Each row gives a conversation and, if the answer has ended, its end time.
 */
import { expect, test } from 'vitest';
import { toComparePane } from './compare-pane.ts';
import type { Conversation, ConversationMessage, MessageStatus } from './conversation.ts';
import { ProgressStep } from './progress.ts';

/**
 * The text doubles as id, so messages can be recognised by their words.
 */
const say = (
  kind: 'userMessage' | 'assistantMessage',
  text: string,
  status: MessageStatus = 'success',
) => ({ id: text, status, messageType: { case: kind, value: { text } } }) as ConversationMessage;

const before = [say('userMessage', 'Hi'), say('assistantMessage', 'Hello')];
const writing = [
  ...before,
  say('userMessage', 'Where?', 'streaming'),
  say('assistantMessage', 'Here', 'streaming'),
];
/**
 * Counts only while the last message is streaming. With a pending question at the end the same
 * step is ignored, and the pane is still thinking.
 */
const lastStep = [{ step: ProgressStep.STEP_SUGGESTED_QUERIES_GENERATION }];

test.each<[string, string, Partial<Conversation> | undefined, number?]>([
  ['is being read', 'thinking', undefined],
  // The steps still are those of the answer before.
  [
    'has just been asked',
    'thinking',
    {
      messages: [...before, say('userMessage', 'Where?', 'pending')],
      progressUpdates: lastStep as never,
    },
  ],
  ['writes', 'streaming', { messages: writing }],
  [
    'thinks of more questions',
    'complete',
    { messages: writing, progressUpdates: lastStep as never },
  ],
  ['was stopped before it said anything', 'idle', { messages: [say('userMessage', 'Where?')] }, 5],
  [
    'broke off after the last words',
    'error',
    {
      messages: [...writing, say('assistantMessage', 'No connection', 'error')],
      progressUpdates: lastStep as never,
    },
    5,
  ],
])('an answer that %s is "%s"', (_, status, conversation, endedAt) => {
  // endedAt is left out rather than set to undefined, as for an answer under way.
  const answer = { conversationId: 'a', askedAt: 2, ...(endedAt && { endedAt }) };
  const pane = toComparePane(answer, conversation as Conversation | undefined);
  expect(pane).toMatchObject({ paneId: 'a', status, requestStartTime: 2 });
  expect(pane.error).toBe(status === 'error' ? 'No connection' : undefined);
  // The failed message moves to the error field and must not be listed among the messages as well.
  expect(pane.messages.map(({ id }) => id)).not.toContain('No connection');
});
