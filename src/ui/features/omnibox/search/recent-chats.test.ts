/*
 * Pins down the order that `latestChats` gives: by the time of the last change alone, with neither
 * a pin nor the place in the given list having a say.
 */
import { expect, test } from 'vitest';
import { latestChats } from './recent-chats.ts';

test('the chat just left comes before a pinned one; answers of the search page are none', () => {
  const chat = (title: string, updated: string, pinnedTs?: Date) => ({
    serverConversationId: title,
    title,
    preview: '',
    updated: new Date(updated),
    pinnedTs,
  });
  const pinned = chat('Pinned', '2026-03-01', new Date('2026-03-02'));
  const answer = {
    ...chat('Answer', '2026-05-01'),
    clientContext: { clientScenario: 'serp-answer' },
  };
  const list = [answer, pinned, chat('Older', '2026-02-01'), chat('Just left', '2026-04-01')];
  // By `updated` it is April, March, February. The answer from May would come first if it weren't
  // dropped for its scenario.
  expect(latestChats(list).map(({ title }) => title)).toEqual(['Just left', 'Pinned', 'Older']);
});
