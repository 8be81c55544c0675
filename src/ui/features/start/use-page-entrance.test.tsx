/*
 * Drives usePageEntrance through its stages with a small component and a simulated main process.
 * The seen flag outlives the first mount, so the second one shows whether the entrance is
 * remembered.
 */
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { usePageEntrance } from './use-page-entrance.ts';

/**
 * Read and written by the onboarding service below, in place of stored data.
 */
let hasSeen = false;
const main = startTestProcess();
main.provide('onboarding', {
  getHasSeenCorvaneHomepageAnimation: async () => hasSeen,
  async setHasSeenCorvaneHomepageAnimation(value) {
    hasSeen = value;
  },
});
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [
    {
      featureName: 'vesk_2025_10_10_corvane_home_page_animate_in',
      source: 'experiment_kit',
      value: true,
    },
  ],
  // The flags don't change during the test, so the stream stays silent.
  listenForFeatures: () => NEVER,
});
main.provide('settings', { listenForSettings: () => NEVER });

/**
 * One button ends whatever stage is current; the other names 'contents' regardless, to try an end
 * out of turn.
 */
function Entrance() {
  const { stage, end } = usePageEntrance();
  return (
    <>
      <output>{stage}</output>
      <button type="button" onClick={() => stage !== 'complete' && end(stage)}>
        End
      </button>
      <button type="button" onClick={() => end('contents')}>
        Too early
      </button>
    </>
  );
}

test('the page builds itself up step by step, once', async () => {
  const { unmount } = await renderInTheme(<Entrance />);
  const stage = page.getByRole('status');
  const end = page.getByRole('button', { name: 'End' });
  await expect.element(stage).toHaveTextContent('greeting');
  // Ending a stage that isn't current must change nothing.
  await page.getByRole('button', { name: 'Too early' }).click();
  await expect.element(stage).toHaveTextContent('greeting');
  await end.click();
  await expect.element(stage).toHaveTextContent('omnibox');
  // Two clicks: the first ends 'omnibox', the second 'contents'.
  await end.click();
  await end.click();
  await expect.element(stage).toHaveTextContent('complete');
  await vi.waitFor(() => expect(hasSeen).toBe(true));
  await unmount();
  // With the flag stored, a new mount must show 'complete' without any click.
  await renderInTheme(<Entrance />);
  await expect.element(stage).toHaveTextContent('complete');
});
