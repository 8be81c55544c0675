/*
 * Puts a read-only control inside a button and an ordinary one after it, and checks for both kinds
 * of control that pointer and Tab pass over the read-only one.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Toggle } from '../toggle/toggle.tsx';
import { Checkbox } from './checkbox.tsx';

it.each([
  ['checkbox', Checkbox],
  ['switch', Toggle],
] as const)('a read-only %s leaves press and focus to its row', async (role, Control) => {
  const onRowClick = vi.fn();
  await renderInTheme(
    <>
      <button type="button" onClick={onRowClick} aria-label="Row">
        <Control readOnly checked data-testid="shown" />
      </button>
      <Control aria-label="Own" />
    </>,
  );
  const box = page.getByTestId('shown').element().getBoundingClientRect();
  // Hit testing skips an inert element, so a point 8 px inside the control finds the button around
  // it.
  const atBox = document.elementFromPoint(box.left + 8, box.top + 8);
  expect(atBox).toBe(page.getByRole('button', { name: 'Row' }).element());
  await page.getByRole('button', { name: 'Row' }).click();
  expect(onRowClick).toHaveBeenCalledOnce();
  // Tab goes from the row straight to the second control, and the space checks it.
  await userEvent.keyboard('{Tab} ');
  await expect.element(page.getByRole(role, { name: 'Own' })).toBeChecked();
});
