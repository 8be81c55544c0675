/*
 * Checks both outcomes for a question left on this machine: it is dropped when a run in the cloud
 * has the same text, and offered again when none has. Both services are faked, and the cloud's
 * answer stays the same while the local question changes.
 */
import { expect, test } from 'vitest';
import { createAgentRunContext } from '#chat-model/agent-run-context.ts';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { findUnheardQuestion } from './find-unheard-question.ts';

/**
 * Stamped with the current time, which puts it close to the start of the fake run; a run too far
 * away in time would be skipped before any texts are compared.
 */
const ask = (text: string): ConversationMessage => ({
  id: 'pending-1',
  status: 'success',
  timestamp: new Date(),
  messageType: { case: 'userMessage', value: { text, attachments: [] } },
});
const chat = (question: string) => ({
  id: 'here',
  suggestedQueries: [],
  messages: [ask(question)],
  clientContext: createAgentRunContext({ appId: 'radar' }),
});

test('a question that has got through to the cloud after all stands only in its run', async () => {
  const main = startTestProcess();
  // Read anew on each call of the fake service, so assigning it later changes the question that
  // was left.
  let left = 'Which risks?';
  const deleted: string[] = [];
  main.provide('conversation', {
    getUnheardConversations: async () => [chat(left)],
    getConversationByServerId: async () => ({ ...chat('Which risks?'), id: 'heard' }),
    deleteConversations: async (ids) => void deleted.push(...ids),
  });
  main.provide('agentic-apps', {
    // Has a conversation, no schedule and a start of just now, so it passes the filters and the
    // texts decide.
    listAppRuns: async (appId) => ({
      runs: [
        {
          appId,
          runId: 'run',
          conversationId: 'cloud',
          startedAtMs: Date.now(),
          status: 'completed',
        },
      ],
    }),
  });
  expect(await findUnheardQuestion('radar')).toBeUndefined();
  expect(deleted).toEqual(['here']);
  left = 'How deep?';
  // 'How deep?' differs from the cloud's 'Which risks?', so the local chat's id comes back.
  expect(await findUnheardQuestion('radar')).toBe('here');
});
