/*
 * Tests the stepper in a real browser: first its moves and the order of its calls, then where the
 * focus goes when the buttons change.
 */
import { expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Stepper } from './stepper.tsx';

it('goes on and back, stays at its ends, and tells its owner', async () => {
  const calls: string[] = [];
  const actions = [
    { type: 'prev', element: <button type="button">Back</button> },
    {
      type: 'next',
      element: <button type="button">Next</button>,
      onClick: () => calls.push('clicked'),
    },
  ] as const;
  // Builds the stepper with as many steps as there are texts, so that a rerender can change their
  // number under the same state.
  const stepper = (...bodies: string[]) => (
    <Stepper
      steps={bodies.map((body) => ({ body, actions }))}
      onChangeStep={(index) => calls.push(`step ${index}`)}
      onComplete={() => calls.push('complete')}
    />
  );
  const { rerender } = await renderInTheme(stepper('one', 'two'));
  const press = (name: string) => page.getByRole('button', { name }).click();
  await press('Back');
  // At the first step Back neither moves nor tells the owner.
  expect(calls).toEqual([]);
  await expect.element(page.getByText('1 of 2')).toBeVisible();
  await press('Next');
  await expect.element(page.getByText('two')).toBeVisible();
  await press('Next');
  // The action's own handler comes before the change. The second Next is pressed at the last step,
  // so it completes instead of telling of a step 2.
  expect(calls).toEqual(['clicked', 'step 1', 'clicked', 'complete']);
  await rerender(stepper('only'));
  await expect.element(page.getByText('only')).toBeVisible();
  // The stepper still wants position 1, which one step could not offer. With two steps it stands
  // at the second again, and Back leads to the first.
  await rerender(stepper('one', 'two'));
  await press('Back');
  await expect.element(page.getByText('one')).toBeVisible();
});

it('keeps the keyboard at its actions from step to step', async () => {
  const next = { type: 'next', element: <button type="button">Next</button> } as const;
  const back = { type: 'prev', element: <button type="button">Back</button> } as const;
  const done = { type: 'complete', element: <button type="button">Done</button> } as const;
  await renderInTheme(
    <Stepper
      steps={[
        { body: 'one', actions: [next] },
        { body: 'two', actions: [back, next], split: { actionSide: 'right', content: 'beside' } },
        { body: 'three', actions: [back, done] },
      ]}
    />,
  );
  await userEvent.tab();
  // The first Enter leads to a step with a pane beside it, whose buttons are built anew, and Next
  // has the focus again. The second leads to a step without Next, where Done has it and not Back.
  for (const name of ['Next', 'Done']) {
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByRole('button', { name })).toHaveFocus();
  }
});
