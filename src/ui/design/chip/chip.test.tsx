/*
 * Checks in a real browser how a chip is removed, by pointer and keys, and what it reports as
 * aria-pressed. Spies stand in for the callbacks.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Chip } from './chip.tsx';

it.each([false, true])('is removed by its cross and by keys; disabled: %s', async (disabled) => {
  const onDelete = vi.fn();
  const onClick = vi.fn();
  await renderInTheme(
    <Chip disabled={disabled} onClick={onClick} onDelete={onDelete}>
      Ada
    </Chip>,
  );
  // A disabled chip has to take focus too: it is marked by aria-disabled, which leaves it in the
  // tab order.
  await userEvent.tab();
  await expect.element(page.getByRole('button', { name: 'Ada' })).toHaveFocus();
  await userEvent.keyboard('{Delete}{Backspace}');
  // A person clicks it either way; the browser's driver would wait for a disabled one.
  (page.getByTestId('tvmInputChipCloseIcon').element() as HTMLElement).click();
  // Two keys and one click on the cross make 3.
  expect(onDelete).toHaveBeenCalledTimes(disabled ? 0 : 3);
  // The cross lies inside the chip, so without stopPropagation its click would arrive here as
  // well.
  expect(onClick).not.toHaveBeenCalled();
});

it('is pressed while it is selected, unless the caller knows better', async () => {
  await renderInTheme(
    <>
      <Chip isSelected>a</Chip>
      <Chip isSelected aria-pressed={false}>
        b
      </Chip>
      <Chip onClick={() => {}}>c</Chip>
    </>,
  );
  await expect.element(page.getByText('a')).toHaveAttribute('aria-pressed', 'true');
  // The caller's attribute wins because Chip spreads the other props after its own aria-pressed.
  await expect.element(page.getByText('b')).toHaveAttribute('aria-pressed', 'false');
  await expect.element(page.getByText('c')).not.toHaveAttribute('aria-pressed');
});
