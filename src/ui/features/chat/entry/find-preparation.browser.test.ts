import { expect, test } from 'vitest';
import { ApiResponseError } from '#api/api-response-error.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { findPreparation } from './find-preparation.ts';

test('a chat that got the user ready for a meeting is found until the meeting changes', async () => {
  const main = startTestProcess();
  const chat = (id: string, day: number, text: string) => ({
    serverConversationId: id,
    created: new Date(2027, 0, day),
    clientContext: { clientScenario: 'meeting_prep', clientScenarioId: 'board' },
    messages: [{ messageType: { case: 'userMessage', value: { text } } }],
  });
  const chats = [
    chat('as it was', 4, 'Time: 9:00 AM\n- Mei\n- Ann'),
    chat('as it is', 5, 'Time: 1:00 PM\n- Mei\n- Ann'),
  ];
  let isDeleted = false;
  main.provide('conversation', {
    getConversationList: async () => chats as never,
    async getConversationByServerId(id) {
      if (isDeleted) throw new ApiResponseError('', 404, {});
      return chats.find(({ serverConversationId }) => serverConversationId === id) as never;
    },
  });
  const find = (message: string) =>
    findPreparation({ reset: true, meetingEventUuid: 'board', message });
  // Sorted by line, both questions read '- Ann', '- Mei', 'Time: 1:00 PM', so they are equal.
  expect(await find('Time: 1:00 PM\n- Ann\n- Mei')).toBe('as it is');
  expect(await find('Time: 4:00 PM\n- Mei\n- Ann')).toBeUndefined();
  // The list still names the chat, but reading it now fails with 404.
  isDeleted = true;
  expect(await find('Time: 1:00 PM\n- Ann\n- Mei')).toBeUndefined();
});
