/*
 * Tests how the steps hook moves on, with small components whose buttons call its callbacks and
 * show the step as their label. One test checks that an error message goes away with the step it
 * belongs to, the other that a late answer doesn't push the user on after they went back. They use
 * different account ids, so the plans kept for them stay apart.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { OnboardingPlan } from '../progress/onboarding-plan.ts';
import { readPlan } from '../progress/progress-here.ts';
import { useDesktopOnboardingSteps } from './use-desktop-onboarding-steps.ts';

// The stage is empty and writes go nowhere, so the plan read at the end of the first test can't
// come from this service.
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
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await page.getByRole('button', { name: 'Profiling' }).click();
  await expect.element(page.getByRole('button', { name: 'LocalFiles' })).toBeVisible();
  // Looked up at once and without retrying: the message has to be gone as soon as the next step
  // shows, not after some time.
  expect(page.getByText('Something went wrong').elements()).toEqual([]);
  expect(readPlan('zoe')?.current).toBe('LocalFiles');
});

test('who goes back while a step stores its answers stays there', async () => {
  // Held open by the test, so that Back can be pressed while the step is still storing.
  const stored = Promise.withResolvers<void>();
  const onFinish = vi.fn();
  await renderInTheme(<SlowFlow stored={stored.promise} onFinish={onFinish} />);
  await page.getByRole('button', { name: 'LocalFiles' }).click();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect.element(page.getByRole('button', { name: 'Profiling' })).toBeVisible();
  stored.resolve();
  // The click registered its callback on this promise first, so onNext has run by the time the
  // await goes on.
  await stored.promise;
  expect(onFinish).not.toHaveBeenCalled();
});

/**
 * Starts at the last step, where onNext would finish; a late call that still counted would thus
 * show up in onFinish.
 */
const atTheEnd: OnboardingPlan = { ...plan, current: 'LocalFiles' };

function SlowFlow({ stored, onFinish }: { stored: Promise<void>; onFinish: () => void }) {
  const { step, place, onNext } = useDesktopOnboardingSteps('ada', atTheEnd, onFinish);
  return (
    <>
      <button type="button" onClick={place.onBack}>
        Back
      </button>
      <button type="button" onClick={() => stored.then(onNext)}>
        {step}
      </button>
    </>
  );
}

function Flow() {
  const { step, onNext } = useDesktopOnboardingSteps('zoe', plan, () => {});
  return (
    <button type="button" onClick={onNext}>
      {step}
    </button>
  );
}
