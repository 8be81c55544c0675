/*
 * Starts with three wishes stored as sent, has the keepers compare each with what the agents'
 * histories hold, and waits until the store shows which of them were heard.
 */
import { expect, it } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import type { UnsentText } from '#services/unsent-texts/contract.ts';
import { keepBuilderWish, keepNewAgentWish } from './kept-wishes.ts';

it('a wish that was on its way when Vesk ended is there again, unless its agent has heard it', async () => {
  const left = (sent: string): UnsentText => ({ written: '', sent });
  const stored = new Map([
    ['new-agent', left('List the risks')],
    ['build-old', left('Shorter')],
    ['build-new', left('Shorter')],
  ]);
  const other = startTestProcess();
  other.provide('unsent-texts', {
    readText: async (id: string) => stored.get(id),
    keepText: async (id: string, text: UnsentText) => void stored.set(id, text),
  } as never);
  const heard = (text: string) => ({ messageType: { case: 'userMessage', value: { text } } });
  other.provide('agentic-apps', {
    listApps: async () => [
      { appId: 'old', listScope: 'own', createdAtMs: 1 },
      { appId: 'new', listScope: 'own', createdAtMs: 2 },
    ],
    // Agent new has heard the first wish alone. So 'List the risks' and the 'Shorter' for old are
    // cleared, while the 'Shorter' for new goes back from sent to written.
    getBuildAppConversationHistory: async (id: string) => ({
      messages: id === 'new' ? [heard('List the risks')] : [heard('Hello'), heard('Shorter')],
    }),
  } as never);
  keepNewAgentWish();
  keepBuilderWish('old');
  keepBuilderWish('new');
  const nothing = { written: '', sent: '' };
  // Polled, as the keepers go on working after they have returned. Setting a key that exists keeps
  // its place in a Map, so the results stand in the order of the entries above.
  await expect
    .poll(() => [...stored.values()])
    .toEqual([nothing, nothing, { written: 'Shorter', sent: '' }]);
});
