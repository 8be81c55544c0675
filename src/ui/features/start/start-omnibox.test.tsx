/*
 * Checks that the omnibox placeholder follows the chosen agent, in both directions.
 */
import { of } from 'rxjs';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { chatPreferences } from '#ui/features/chat/entry.ts';
import { provideOmniboxServices } from '#ui/features/omnibox/testing/omnibox-services.ts';
import { renderWithPages } from '#ui/features/omnibox/testing/render-with-pages.tsx';
import { emissionOf } from '#ui/features/omnibox/testing/sample-rows.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { StartOmnibox } from './start-omnibox.tsx';

test('the field says that everything is written as a draft, as long as that is chosen', async () => {
  // Suggestions come back empty, so that no row can contain the text that is looked for.
  provideOmniboxServices((query) => of(emissionOf(query, [])));
  const { queryKey } = chatPreferences.selectedAgent;
  // Writing to the query cache under the key that StartOmnibox reads stands for the user's choice.
  queryClient.setQueryData(queryKey, 'write');
  await renderWithPages(<StartOmnibox animateIn={false} onEntered={() => {}} />);
  const words = page.getByText('Ask Vesk to write or change something…');
  await expect.element(words).toBeVisible();
  // Clearing the choice must bring the placeholder back without a new mount.
  queryClient.setQueryData(queryKey, null);
  await expect.element(words).not.toBeInTheDocument();
});
