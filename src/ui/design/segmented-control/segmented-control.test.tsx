/*
 * Checks the segmented control in a real browser: which callbacks run and in which order, how
 * focus and the indicator follow the choice, and what remains when the value matches no option.
 * `Owner` stands for a parent that takes up each selection and writes down the calls.
 */
import { useState } from 'react';
import { expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { SegmentedControl } from './segmented-control.tsx';
import type { SegmentValue } from './segmented-control-context.ts';

const options = ['one', 'two', 'three'].map((value) => (
  <SegmentedControl.Option key={value} value={value}>
    {value}
  </SegmentedControl.Option>
));

/**
 * A function, so that each use looks at the page anew.
 */
const indicator = () => document.querySelector('.tvm-SegmentedControl-indicator');

function Owner({ onCall }: { onCall: (call: string) => void }) {
  const [value, setValue] = useState<SegmentValue>('one');
  return (
    <SegmentedControl
      selectedValue={value}
      onValueChange={(next) => onCall(`value ${next}`)}
      onSelection={(next) => {
        onCall(`selection ${next}`);
        setValue(next);
      }}
    >
      {options}
    </SegmentedControl>
  );
}

it('tells of each choice, and once more when the owner follows', async () => {
  const calls: string[] = [];
  await renderInTheme(<Owner onCall={(call) => calls.push(call)} />);
  // Drawing the initial value isn't a change and calls nothing.
  expect(calls).toEqual([]);
  await page.getByRole('tab', { name: 'two' }).click();
  // The second 'value two' comes after `setValue` has handed the new value back.
  expect(calls).toEqual(['value two', 'selection two', 'value two']);
  // Starts from 'two', which the click has focused.
  await userEvent.keyboard('{ArrowRight}');
  const third = page.getByRole('tab', { name: 'three' });
  await expect.element(third).toHaveFocus();
  await expect.element(third).toHaveAttribute('aria-selected', 'true');
  // Measured once, while the indicator is polled, since it may still be sliding.
  const { left } = third.element().getBoundingClientRect();
  // The mark stands on whole pixels.
  await expect
    .poll(() => Math.abs((indicator()?.getBoundingClientRect().left ?? 0) - left))
    .toBeLessThan(1);
});

it('shows no indicator for a value that no option has, and can still be reached', async () => {
  await renderInTheme(<SegmentedControl selectedValue="four">{options}</SegmentedControl>);
  expect(indicator()).toBeNull();
  await userEvent.tab();
  // With no option selected, the first one takes the Tab key; otherwise the keyboard couldn't get
  // in.
  await expect.element(page.getByRole('tab', { name: 'one' })).toHaveFocus();
});
