import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { keepPlan, readPlan } from '../progress/progress-here.ts';
import { useOnboardingFlow } from './use-onboarding-flow.ts';

startTestProcess().provide('onboarding', {
  getQibOnboardingState: async () => ({ variant: '', stage: '' }),
  setQibOnboardingState: async () => {},
});

test('a failure that is overcome isn’t told on the next step', async () => {
  keepPlan('zoe', { steps: ['Profiling', 'LocalFiles'], countBefore: 0, current: 'Profiling' });
  await renderInTheme(<Flow />);
  showSnackbar({ title: 'Something went wrong' });
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await page.getByRole('button', { name: 'Profiling' }).click();
  await expect.element(page.getByRole('button', { name: 'LocalFiles' })).toBeVisible();
  expect(page.getByText('Something went wrong').elements()).toEqual([]);
  expect(readPlan('zoe')?.current).toBe('LocalFiles');
});

function Flow() {
  const { step, onNext } = useOnboardingFlow('zoe', () => {});
  return (
    <button type="button" onClick={onNext}>
      {step}
    </button>
  );
}
