/*
 * Checks in a browser what a press on the share button brings up: the notice, the share dialog or
 * a message that the stack is still to be created. The first test goes through the whole path
 * against services kept in memory, while the second gives two components a stack with a temporary
 * share id.
 */
import { getDefaultStore } from 'jotai';
import { concat, NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import type { StacksOnboardingState } from '#services/onboarding/contract.ts';
import { newTemporaryId, temporaryShareIdOf } from '#stack-model/temporary-ids.ts';
import { stackItemsMapAtom } from '../../stacks/lists/stack-lists.ts';
import {
  openStackPage,
  StackPage,
  sampleItem,
  sampleStack,
} from '../../stacks/testing/stack-page.tsx';
import { StackPageActions } from '../page/stack-page-actions.tsx';
import { ShareStackButton } from './share-stack-button.tsx';

const patiently = { timeout: 20_000 };

test('before the first sharing the user is told what others will see, until they go on', async () => {
  setCloudOrigin('http://127.0.0.1:9');
  using run = openStackPage();
  let state: Partial<StacksOnboardingState> | undefined;
  run.main.provide('onboarding', {
    // Undefined at first, which counts as not yet told. The setter below replaces it, so later
    // reads see what was noted.
    getStacksOnboardingState: async () => state,
    setStacksOnboardingState: async (next) => {
      state = next;
    },
  });
  run.main.provide('stacks', {
    // NEVER keeps the stream open after its one value; with of alone it would complete.
    observeStacks: () => concat(of([sampleStack]), NEVER),
    // The item matters: a stack without any is shared without the notice.
    observeStackItems: () => concat(of({ namespaceId: 'ns-1', items: [sampleItem('a')] }), NEVER),
  });
  run.main.provide('stack-admin-settings', {
    isPublicSharingAllowed: () => concat(of(true), NEVER),
    refreshPublicSharingStatus: async () => {},
  });
  run.main.provide('hvk-api', { callApiV2: (async () => ({})) as never });
  await render(<ShareStackButton stack={sampleStack} />, { wrapper: StackPage });
  const share = page.getByRole('button', { name: 'Share Plans Stack' });
  const told = page.getByRole('heading', { name: 'Share this Stack?' });
  const dialog = page.getByTestId('ShareModal');
  // The items reach the atom some time after rendering. A click before that would find the stack
  // empty and skip the notice.
  await vi.waitFor(() => expect(getDefaultStore().get(stackItemsMapAtom)?.size).toBe(1), patiently);
  await share.click();
  await expect.element(told).toBeVisible();
  // Dismissing neither goes on nor notes anything, so the next click has to show the notice again.
  await userEvent.keyboard('{Escape}');
  await expect.element(told).not.toBeInTheDocument();
  expect(dialog.query()).toBeNull();

  await share.click();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect.element(dialog).toBeVisible();
  // The step is noted only after going on, so the dialog may show first. The second sharing relies
  // on the noted state.
  await vi.waitFor(() => expect(state?.seenStackSharingInfoModal).toBe(true), patiently);
  await page.getByRole('button', { name: 'Close' }).click();
  await share.click();
  await expect.element(dialog).toBeVisible();
  expect(told.query()).toBeNull();
});

test.each([ShareStackButton, StackPageActions])(
  'a stack that waits for the cloud is shared later',
  async (Part) => {
    using _ = openStackPage(sampleStack, [], ['stacks_2026_06_04_stacks_detail_page_v2_apis']);
    const stack = { ...sampleStack, sharing_id: temporaryShareIdOf(newTemporaryId()) };
    await render(<Part stack={stack} />, { wrapper: StackPage });
    await page.getByRole('button', { name: 'Share Plans Stack' }).click();
    await expect.element(page.getByText(/^Plans will be created/)).toBeVisible();
    expect(page.getByTestId('ShareModal').query()).toBeNull();
  },
);
