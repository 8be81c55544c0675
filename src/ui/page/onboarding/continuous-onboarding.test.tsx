/*
 * Draws the hook against a fake cloud service whose answers the tests steer. `done` holds what the
 * cloud knows, `canAnswer` decides whether it answers, and `requests` counts how often it was
 * asked. Window focus events trigger a refresh at once, which spares the tests the wait for the
 * interval.
 */
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useContinuousOnboarding } from './continuous-onboarding.ts';

const done = new Set<string>();
let canAnswer: boolean;
let requests = 0;
startTestProcess().provide('continuous-onboarding', {
  async getOnboardingChecklist() {
    requests += 1;
    // `undefined` stands for a failed request; the hook must not take it for an empty list.
    if (!canAnswer) return undefined;
    return ['ask', 'draft'].map((id) => ({
      moduleId: id,
      milestoneKeys: [id],
      isComplete: done.has(id),
    }));
  },
  markChecklistMilestoneComplete: async ([id = '']) => Boolean(done.add(id)),
});

beforeEach(() => {
  done.clear();
  canAnswer = true;
  localStorage.clear();
});

function Steps({ name }: { name: string }) {
  const { checklistItems, markChecklistItemComplete } = useContinuousOnboarding('steps');
  // Steps not yet known show as "unknown", which differs from "0 open".
  const open = checklistItems?.filter(({ isComplete }) => !isComplete);
  return (
    <>
      <output aria-label={name}>{open ? `${open.length} open` : 'unknown'}</output>
      <button type="button" onClick={() => void markChecklistItemComplete('ask')}>
        Ask from {name}
      </button>
    </>
  );
}

const steps = (name: string) => page.getByRole('status', { name });

test('a list is one for all who show it, and follows the cloud until the last of them has gone', async () => {
  const both = (
    <>
      <Steps name="card" />
      <Steps name="page" />
    </>
  );
  const { rerender } = await renderInTheme(both);
  await expect.element(steps('page')).toHaveTextContent('2 open');
  await page.getByRole('button', { name: 'Ask from card' }).click();
  await expect.element(steps('page')).toHaveTextContent('1 open');
  await rerender(<Steps name="page" />);
  // Changed behind the hook's back, as if the step had been done on another machine.
  done.add('draft');
  window.dispatchEvent(new Event('focus'));
  await expect.element(steps('page')).toHaveTextContent('0 open');
});

test('what can’t be asked for stays as it was, also after a restart', async () => {
  const { unmount } = await renderInTheme(<Steps name="page" />);
  await expect.element(steps('page')).toHaveTextContent('2 open');
  canAnswer = false;
  const before = requests;
  window.dispatchEvent(new Event('focus'));
  // Waits until the cloud has really been asked again. Without this, the next check could pass on
  // the old state before the failed answer mattered.
  await expect.poll(() => requests).toBeGreaterThan(before);
  await expect.element(steps('page')).toHaveTextContent('2 open');
  await unmount();
  // The cloud still gives no answer here, so the two open steps can only come from what was known
  // before.
  await renderInTheme(<Steps name="page" />);
  await expect.element(steps('page')).toHaveTextContent('2 open');
});
