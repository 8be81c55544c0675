/*
 * Follows the visible suggestions through a store that fails at first, two dismissals, and four
 * refreshes: a first list, a changed one, an empty one and a failed one. The store is in memory
 * and the cloud is a mock whose answers are queued before each refresh. Each check waits for the
 * latest value of the stream, as the list and the loading flag change separately.
 */
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { SuggestedStack } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AutoStackSuggestions } from './contract.ts';
import { startStackSuggestionsService } from './start-stack-suggestions-service.ts';

/**
 * An empty id leaves the field out, as for a suggestion that came without one.
 */
const suggestion = (prediction_id: string, name: string): SuggestedStack => ({
  ...(prediction_id && { prediction_id }),
  stack_data: { name },
});

test('what can’t be read counts as none, and dismissed suggestions stay away', async () => {
  using window = startTestProcess();
  const callApiV2 = vi.fn();
  window.provide('hvk-api', { callApiV2 });
  window.provide('logout', { registerService: () => NEVER });
  const records = (await openKvStorage(':memory:'))('stack-suggestions');
  const damage = new Error('The disk is damaged');
  const read = vi.spyOn(records, 'get');
  // These reads fail while the service starts. The list must come up all the same, empty and not
  // loading.
  for (let count = 0; count < 3; count++) read.mockRejectedValueOnce(damage);
  const start = () => startStackSuggestionsService(records, getp('hvk-api'));
  await startService('stack-suggestions', start, 'nonFatal');
  const service = window.getp('stack-suggestions');
  let last: AutoStackSuggestions | undefined;
  const following = window
    .get('stack-suggestions')
    .autoStackSuggestions()
    .subscribe((suggestions) => {
      last = suggestions;
    });
  const shows = (...names: string[]) =>
    vi.waitFor(() => {
      const shown = last?.autoStacks.map((stack) => stack.stack_data?.name);
      // The names stand in for the whole stacks, and the loading flag is compared with them.
      expect({ ...last, autoStacks: shown }).toEqual({ isLoading: false, autoStacks: names });
    }, 30_000);

  await shows();
  const [atlas, launch] = [suggestion('1', 'Atlas'), suggestion('2', 'Launch')];
  callApiV2.mockResolvedValueOnce({ suggestions: [atlas, launch] });
  await service.refreshStackSuggestions();
  await shows('Atlas', 'Launch');
  // Both at once, to show that neither write undoes the other. The second has no id, so it isn't
  // kept and Launch stays.
  await Promise.all([
    service.dismissStackSuggestion(atlas),
    service.dismissStackSuggestion(suggestion('', 'Launch')),
  ]);
  await shows('Launch');

  // Atlas comes back under id 3 and stays hidden by its name. The cloud is told only of id 1,
  // which was dismissed.
  callApiV2.mockResolvedValueOnce({ suggestions: [suggestion('3', 'Atlas'), launch] });
  await service.refreshStackSuggestions();
  expect(callApiV2).toHaveBeenLastCalledWith('stacksGetAutoStackSuggestions', {
    dismissed_prediction_ids: ['1'],
  });
  // Neither an empty answer nor a failed request may take Launch away.
  callApiV2.mockResolvedValueOnce({ suggestions: [] });
  await service.refreshStackSuggestions();
  callApiV2.mockRejectedValueOnce(new Error('offline'));
  await service.refreshStackSuggestions();
  await shows('Launch');
  following.unsubscribe();
});
