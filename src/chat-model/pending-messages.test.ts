/*
 * Stops the clock and asks twice, to show that the ids of pending questions differ even when the
 * time doesn't.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { buildPendingMessages } from './pending-messages.ts';

test('questions of the same millisecond can be told apart', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const ask = () => buildPendingMessages({ conversationId: 'chat', message: 'Why?' });
  expect(ask().pendingMessage?.id).not.toBe(ask().pendingMessage?.id);
});
