import { BehaviorSubject } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { RadioRows } from './radio-rows.tsx';
import { SettingCheckboxRow } from './setting-checkbox-row.tsx';
import { ActionRow, ButtonRow, SegmentRow } from './settings-rows.tsx';

/**
 * Collects the service's changes as argument lists and the segment's choice as a bare value. It is
 * not emptied between tests; only the first one compares it.
 */
const sets: unknown[] = [];
let isDiskFull = false;
startTestProcess().provide('settings', {
  listenForSettings: () =>
    new BehaviorSubject({ hideAppOnStartup: 0, disableStackChatAutoOpen: true }) as never,
  // Throws before it records, so a failed change leaves no trace in sets.
  async set(...change) {
    if (isDiskFull) throw new Error('ENOSPC');
    sets.push(change);
  },
});

test('each setting is stored as the kind of value that it has', async () => {
  const screen = await renderInTheme(
    <>
      <SettingCheckboxRow setting="hideAppOnStartup" isInverted label="Show" />
      <SettingCheckboxRow setting="disableStackChatAutoOpen" label="Quiet" />
      <SettingCheckboxRow setting="disableStackChatAutoOpen" label="Fixed" disabled />
      <SegmentRow
        label="Size"
        value={1}
        options={[
          { value: 1, label: 'Small' },
          { value: 2, label: 'Large' },
        ]}
        onChange={(size) => sets.push(size)}
      />
    </>,
  );
  // The stored 0 is inverted, so the box starts checked. Unchecking it gives isOn = (false !==
  // true), which is true, and that is stored as 1 because the old value was a number.
  const show = screen.getByRole('checkbox', { name: 'Show' });
  await expect.element(show).toBeChecked();
  await show.click();
  screen.getByRole('checkbox', { name: 'Quiet' }).element().focus();
  await userEvent.keyboard('{Enter}');
  // Forced, since a normal click would wait for the disabled row to become enabled. It must add
  // nothing to sets.
  await screen.getByRole('checkbox', { name: 'Fixed' }).click({ force: true });
  await screen.getByRole('tab', { name: 'Large' }).click();
  await vi.waitFor(
    () => expect(sets).toEqual([['hideAppOnStartup', 1], ['disableStackChatAutoOpen', false], 2]),
    20_000,
  );
});

test('the arrow keys lead to a choice without choosing what lies between', async () => {
  const onChange = vi.fn();
  const rows = (value: string, isBusy = false) => (
    <RadioRows
      aria-label="Language"
      value={value}
      isBusy={isBusy}
      onChange={onChange}
      options={['en', 'fr', 'ja'].map((code) => ({ value: code, label: code }))}
    />
  );
  const screen = await renderInTheme(rows('en'));
  await userEvent.tab();
  await expect.element(screen.getByRole('radio', { name: 'en' })).toHaveFocus();
  // From en the three steps down reach fr, ja and, past the end, en again. The step up gives index
  // -1, which at() reads as the last row, ja. The space then presses that row, so onChange is
  // called just once.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{ArrowDown}{ArrowUp} ');
  expect(onChange.mock.calls).toEqual([['ja']]);
  // Until it is done nothing else is chosen, and the user stays where they are.
  await screen.rerender(rows('ja', true));
  // Moving still works while busy, from ja to fr, but the space on fr must not choose it.
  await userEvent.keyboard('{ArrowUp} ');
  await expect.element(screen.getByRole('radio', { name: 'fr' })).toHaveFocus();
  expect(onChange).toHaveBeenCalledOnce();
});

test('controls of a row work by themselves, and are there for the keyboard', async () => {
  const onClick = vi.fn();
  const screen = await renderInTheme(
    <>
      <ButtonRow
        label="Chats"
        onClick={() => onClick('row')}
        showsActionsOnHover
        actions={
          <button type="button" onClick={() => onClick('action')}>
            Manage
          </button>
        }
      />
      <ActionRow label={'NameWithoutSpaces'.repeat(20)} />
    </>,
  );
  const manage = screen.getByRole('button', { name: 'Manage' });
  const opacity = () => getComputedStyle(manage.element().parentElement as Element).opacity;
  expect(opacity()).toBe('0');
  await userEvent.tab();
  // The first Tab lands on the row's own button, the second on Manage beside it.
  await userEvent.tab();
  await vi.waitFor(() => expect(opacity()).toBe('1'), 20_000);
  await userEvent.keyboard('{Enter}');
  // The action stands next to the row's button and not inside it, so Enter doesn't press the row
  // as well.
  expect(onClick.mock.calls).toEqual([['action']]);
  // The label has 340 characters and no place to break, so it stays in the window only if it may
  // wrap anywhere.
  const name = screen.getByText(/^NameWithout/).element();
  expect(name.getBoundingClientRect().right).toBeLessThanOrEqual(innerWidth);
});

// The last one: its notice would take the next test's keys.
test('a switch that can’t be stored says so, and stays as it was', async () => {
  isDiskFull = true;
  // Registered before anything can fail, so the flag is also put back when an expectation below
  // throws.
  onTestFinished(() => {
    isDiskFull = false;
  });
  const screen = await renderInTheme(
    <SettingCheckboxRow setting="disableStackChatAutoOpen" label="Quiet" />,
  );
  const quiet = screen.getByRole('checkbox', { name: 'Quiet' });
  await expect.element(quiet).toBeChecked();
  await quiet.click();
  await expect.element(screen.getByText(/Something went wrong/)).toBeVisible();
  await expect.element(quiet).toBeChecked();
});
