/*
 * Puts a step's name on a button, shows a failure snackbar and clicks once, then checks that the
 * message is gone and the kept plan has moved from "Profiling" to "LocalFiles". The onboarding
 * service is replaced in a test process.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { OnboardingPlan } from '../progress/onboarding-plan.ts';
import { readPlan } from '../progress/progress-here.ts';
import { useOnboardingFlow } from './use-onboarding-flow.ts';

startTestProcess().provide('onboarding', {
  getQibOnboardingState: async () => ({ variant: '', stage: '' }),
  setQibOnboardingState: async () => {},
});

const plan: OnboardingPlan = {
  steps: ['Profiling', 'LocalFiles'],
  countBefore: 0,
  current: 'Profiling',
};

test('a failure that is overcome isn’t told on the next step', async () => {
  await renderInTheme(<Flow />);
  showSnackbar({ title: 'Something went wrong' });
  // Without this wait, the later check for absence would pass even if the snackbar had never
  // appeared.
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await page.getByRole('button', { name: 'Profiling' }).click();
  // Waits for the next step to render, because the two checks after it look only once.
  await expect.element(page.getByRole('button', { name: 'LocalFiles' })).toBeVisible();
  expect(page.getByText('Something went wrong').elements()).toEqual([]);
  expect(readPlan('zoe')?.current).toBe('LocalFiles');
});

function Flow() {
  const { step, onNext } = useOnboardingFlow('zoe', plan, () => {});
  return (
    <button type="button" onClick={onNext}>
      {step}
    </button>
  );
}
