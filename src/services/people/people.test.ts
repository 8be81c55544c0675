/*
 * Starts the people service against a fake cloud API and calls it through the mesh. The tests
 * share one mock, so its calls and its standing answer carry over from one to the next. They cover
 * shared calls, the two ways of handling failure, and the filtering and order of search results.
 */
import { expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startPeopleService } from './start-people-service.ts';

const callApiV2 = vi.fn();
// Comes before the service's start, because the service names this API as a dependency.
startTestProcess().provide('hvk-api', { callApiV2 });
await startService('people', startPeopleService, 'nonFatal');
const people = getp('people');

test('suggestions asked for at the same time are fetched once', async () => {
  // Held open so that the second call arrives while the first is still under way.
  const answer = Promise.withResolvers<unknown>();
  callApiV2.mockReturnValueOnce(answer.promise);
  const calls = [
    people.getPeopleSuggestions({ limit: 5 }),
    people.getPeopleSuggestions({ limit: 100 }),
  ];
  await vi.waitFor(() => expect(callApiV2).toHaveBeenCalled(), 20_000);
  answer.resolve({ people_suggestions: [{ account_id: 'a', photo_url: 'photo' }] });

  const person = { accountId: 'a', displayName: '', email: '', profilePhotoUrl: 'photo', score: 0 };
  expect(await Promise.all(calls)).toEqual([[person], [person]]);
  // One request, with the first caller's limit of 5; the 100 of the second is ignored.
  expect(callApiV2.mock.calls).toEqual([
    ['searchSuggestionGetPeopleSuggestion', { num_items: 5, return_team_members_if_empty: false }],
  ]);
});

test('without the cloud there are no suggestions, and who wants to know gets the failure', async () => {
  // Rejects every call until the next test sets another answer.
  callApiV2.mockRejectedValue(new Error('offline'));
  expect(await people.getPeopleSuggestions()).toEqual([]);
  await expect(people.getPeopleSuggestionsOrThrow()).rejects.toThrow('offline');
  await expect(people.getPeopleTypeaheadSuggestions()).rejects.toThrow('offline');
});

test('a search answers people only, the most likely first', async () => {
  callApiV2.mockResolvedValue({
    entries: [
      { '.tag': 'group', name: 'Sales' },
      { '.tag': 'user', name: 'Ada' },
      { '.tag': 'user', name: 'Bo', sort_key: '1', email: 'bo@example.com' },
      { '.tag': 'user', name: 'Cleo', sort_key: '2' },
      { '.tag': 'user' },
    ],
  });
  // The group and the nameless user drop out. Key "2" sorts before "1", and Ada, without a key,
  // comes last.
  expect(await people.performPeopleSearch('a')).toEqual([
    { displayName: 'Cleo', sortKey: '2' },
    { displayName: 'Bo', sortKey: '1', email: 'bo@example.com' },
    { displayName: 'Ada' },
  ]);
});
