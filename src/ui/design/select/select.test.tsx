/*
 * Tests the select in a real browser, as a user and a form meet it: by roles, keys, clicks and
 * submitted data. A shared example puts the select into a form and records its changes, and a
 * second component plays an owner that controls the value. Opening and closing take time, so the
 * tests wait for a state instead of reading it at once.
 */
import axe from 'axe-core';
import { useState } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { MotionContext } from '../motion/motion-context.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Select, type SelectHandle, type SelectProps } from './select.tsx';

const onChange = vi.fn();
// Calls recorded in one test must not count in the next.
beforeEach(() => vi.clearAllMocks());

/**
 * The mock gets the value without the event, so the calls can be compared with plain lists such as
 * [['month']]. The props come last and can replace any default. The children mix an array, a group
 * and a condition, which the select has to read in order.
 */
function Example({
  extraOption = false,
  ...props
}: Partial<SelectProps> & { extraOption?: boolean }) {
  return (
    <form aria-label="Form">
      <Select
        id="often"
        name="often"
        aria-label="How often"
        onChange={(value) => onChange(value)}
        {...props}
      >
        {['day', 'week'].map((value) => (
          <Select.Option key={value} value={value}>{`Every ${value}`}</Select.Option>
        ))}
        <Select.OptionGroup label="Seldom">
          <Select.Option value="month">Every month</Select.Option>
        </Select.OptionGroup>
        {extraOption && <Select.Option value="year">Every year</Select.Option>}
      </Select>
    </form>
  );
}

/**
 * Changes the value only by its buttons and ignores what the user chooses, so a choice must not
 * show.
 */
function Owner() {
  const [value, setValue] = useState('day');
  return (
    <>
      <Example value={value} transformDisplayValue={(shown) => shown.toUpperCase()} />
      <button type="button" onClick={() => setValue('unknown')}>
        Unknown
      </button>
      <button type="button" onClick={() => setValue('week')}>
        Week
      </button>
    </>
  );
}

/**
 * A locator looks for its element when it is used, so it can be made before anything is drawn.
 */
const trigger = page.getByRole('combobox', { name: 'How often' });

/**
 * Null means that the form holds no such field, as with a disabled one. An empty string means a
 * field without a choice.
 */
function submitted() {
  const form = page.getByRole('form').element();
  return form instanceof HTMLFormElement ? new FormData(form).get('often') : undefined;
}

/**
 * Waits until the options are gone, so that the next step doesn't meet a menu that is still
 * closing.
 */
async function choose(name: string) {
  await trigger.click();
  await page.getByRole('option', { name }).click();
  await vi.waitFor(() => expect(page.getByRole('option').query()).toBeNull(), 20_000);
}

it('shows, submits and keeps what the user chose', async () => {
  const handle: { current: SelectHandle | null } = { current: null };
  const props = { placeholder: 'Choose', selectRef: handle };
  const { rerender } = await renderInTheme(<Example {...props} />);
  await expect.element(trigger).toHaveTextContent('Choose');
  await expect.element(trigger).toHaveClass('tvm-Select-trigger--hasPlaceholder');

  await choose('Every month');
  await expect.element(trigger).toHaveTextContent('Every month');
  expect(onChange.mock.calls).toEqual([['month']]);
  expect(submitted()).toBe('month');

  // The reset goes through the handle and not through a choice.
  handle.current?.reset();
  await expect.element(trigger).toHaveTextContent('Choose');

  // A default that arrives after the reset is taken up.
  await rerender(<Example {...props} defaultValue="day" />);
  await expect.element(trigger).toHaveTextContent('Every day');
  await choose('Every week');
  // New children with the same default must not undo the user's choice.
  await rerender(<Example {...props} defaultValue="day" extraOption />);
  await expect.element(trigger).toHaveTextContent('Every week');
});

it('follows its owner, and keeps the selection when a value has no option', async () => {
  await renderInTheme(<Owner />);
  await choose('Every month');
  // The choice is reported, yet the trigger stays at the owner's value, here changed to capitals
  // by transformDisplayValue.
  expect(onChange.mock.calls).toEqual([['month']]);
  await expect.element(trigger).toHaveTextContent('DAY');
  await page.getByRole('button', { name: 'Week' }).click();
  await expect.element(trigger).toHaveTextContent('WEEK');
  // No option has this value, so the last valid selection, week, stays.
  await page.getByRole('button', { name: 'Unknown' }).click();
  await expect.element(trigger).toHaveTextContent('WEEK');
});

it('is used by keyboard and described to assistive technology', async () => {
  await renderInTheme(
    <MotionContext value={{ hasReducedMotion: true }}>
      <Example defaultValue="day" />
    </MotionContext>,
  );
  // Tab reaches the trigger, and the arrow opens the menu with the focus on the selected option.
  await userEvent.keyboard('{Tab}{ArrowDown}');
  const first = page.getByRole('option', { name: 'Every day' });
  await expect.element(first).toHaveFocus();
  await expect.element(first).toHaveAttribute('aria-selected', 'true');
  // Colours count only once the panel has come into view.
  await vi.waitFor(async () => {
    const { violations } = await axe.run(document.body, { resultTypes: ['violations'] });
    // Rule and element are put into the compared list, so a failure tells what is wrong and where.
    expect(violations.map(({ id, nodes }) => `${id} ${nodes[0]?.html}`)).toEqual([]);
  }, 20_000);
  await userEvent.keyboard('{ArrowDown}{Enter}');
  await expect.element(trigger).toHaveTextContent('Every week');
  await expect.element(trigger).toHaveFocus();
});

it('opens a long list where the selected option is', async () => {
  // With 100 options and the 91st selected, the list can't show it without scrolling.
  const hours = Array.from({ length: 100 }, (_, hour) => `Hour ${hour}`);
  await renderInTheme(
    <Select id="hour" aria-label="Hour" defaultValue="Hour 90">
      {hours.map((hour) => (
        <Select.Option key={hour} value={hour}>
          {hour}
        </Select.Option>
      ))}
    </Select>,
  );
  await page.getByRole('combobox', { name: 'Hour' }).click();
  const list = page.getByRole('listbox');
  await expect.element(list).toBeVisible();
  await vi.waitFor(() => {
    const { top, bottom } = list.element().getBoundingClientRect();
    const selected = page.getByRole('option', { selected: true }).element();
    // Both edges are compared with the list's own box: being in the page isn't enough, since the
    // list may cut the option off.
    expect(selected.getBoundingClientRect().top).toBeGreaterThanOrEqual(top);
    expect(selected.getBoundingClientRect().bottom).toBeLessThanOrEqual(bottom);
  }, 20_000);
});

it('never opens while disabled', async () => {
  await renderInTheme(<Example disabled />);
  // The events are sent straight to the element. React holds back click handlers on a disabled
  // button but not key handlers, so the key press shows that the trigger has none from the menu.
  trigger.element().dispatchEvent(new MouseEvent('click', { bubbles: true }));
  trigger
    .element()
    .dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown', bubbles: true }));
  await expect.element(trigger).toHaveAttribute('aria-expanded', 'false');
  expect(submitted()).toBeNull();
});

it('has a native form, whose placeholder takes the choice back', async () => {
  const { rerender } = await renderInTheme(<Example isNative placeholder="None" />);
  await trigger.selectOptions('week');
  expect(submitted()).toBe('week');
  await trigger.selectOptions('None');
  // The placeholder reports an empty value, and the form then submits an empty string instead of
  // leaving the field out.
  expect(onChange.mock.calls).toEqual([['week'], ['']]);
  expect(submitted()).toBe('');
  await rerender(<Example isNative placeholder="None" required />);
  await expect.element(page.getByRole('option', { name: 'None' })).toBeDisabled();
});

it('refuses fragments, whose options it would not see', async () => {
  // React logs an error thrown while rendering, which would fill the output of a test that expects
  // it.
  const silence = vi.spyOn(console, 'error').mockImplementation(() => {});
  const fragment = (
    <>
      <Select.Option value="day">Every day</Select.Option>
    </>
  );
  await expect(renderInTheme(<Select id="often">{fragment}</Select>)).rejects.toThrow(
    "doesn't accept a Fragment",
  );
  silence.mockRestore();
});

it('opens at the chosen option', async () => {
  await renderInTheme(<Example defaultValue="week" />);
  (trigger.element() as HTMLElement).focus();
  // Each key has to open the menu at the chosen option, and Escape has to give the focus back
  // before the next round.
  for (const open of ['{ArrowDown}', '{ArrowUp}', ' ']) {
    await userEvent.keyboard(open);
    await vi.waitFor(() => expect(document.activeElement?.textContent).toBe('Every week'), 20_000);
    await userEvent.keyboard('{Escape}');
    await expect.element(trigger).toHaveFocus();
  }
  await trigger.click();
  await expect.element(page.getByRole('option', { name: 'Every week' })).toBeVisible();
  // After opening by pointer, the first arrow has to land on the chosen option too, not on the
  // first one or the one after it.
  await userEvent.keyboard('{ArrowDown}');
  await vi.waitFor(() => expect(document.activeElement?.textContent).toBe('Every week'), 20_000);
});
