import { BehaviorSubject, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { CachedSuggestion } from '#services/query-suggestions/contract.ts';
import { provideConversations } from '../../chat/testing/conversations.ts';
import { stackDetails } from '../../stacks/detail/stack-details.ts';
import { sampleItem, sampleStack, showStackPage } from '../testing/show-stack-page.tsx';

test('questions about a stack follow what is in it', async () => {
  localStorage.clear();
  // The titles are read at the time of the call, not when the mock is made: the second call finds
  // "Budget" beside "Plan".
  const asked = vi.fn(() => {
    const titles = stackDetails
      .getStackPreviewCacheData('share-1')
      ?.items?.map(({ custom_name }) => custom_name);
    const text = `What is in ${titles?.join(' and ')}?`;
    return of({ suggestions: [{ text } as CachedSuggestion] });
  });
  using _shown = await showStackPage(sampleStack, [sampleItem('p1', { custom_name: 'Plan' })], {
    provide: (main) => {
      provideConversations(main);
      main.provide('settings', { listenForSettings: () => new BehaviorSubject({}) as never });
      main.provide('query-suggestions', { getCachedQuerySuggestionsOrFetch: asked });
    },
  });
  await expect.element(page.getByRole('button', { name: 'What is in Plan?' })).toBeVisible();
  stackDetails.registerPendingAdds(
    'share-1',
    [sampleItem('p2', { custom_name: 'Budget' })],
    sampleStack,
  );
  // Either order will do, as the place of a pending item isn't checked.
  const question = page.getByRole('button', { name: /Plan and Budget|Budget and Plan/ });
  await expect.element(question).toBeVisible();
  // One request for each state of the stack: rendering again must not ask again.
  expect(asked).toHaveBeenCalledTimes(2);
});
