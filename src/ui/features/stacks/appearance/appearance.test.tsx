/*
 * Renders icons and the colour picker in a browser and checks what a user would see there. The
 * first test follows the icon through its fallbacks. The second drives one mounted picker by key,
 * by typed digits and by its save button, so each step starts from the state that the step before
 * it left.
 */
import { createRef } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { StackColorPicker } from './stack-color-picker.tsx';
import { StackIcon, StackIconFor } from './stack-icon.tsx';

test('a stack has its picture, else its emoji, else the sign of all stacks', async () => {
  const stack = {
    stack_data: { emoji: '🌊', logo: { active_since_ms: 1, url: 'data:image/png;base64,broken' } },
  };
  await renderInTheme(
    <>
      <StackIconFor stack={stack} data-testid="picture" />
      <StackIcon emoji="emoji_cleared" data-testid="none" />
      <StackIcon emoji="tvm.NoSuchIcon" data-testid="unknown" />
      <StackIcon colorIndex={16} customColor="#0000ff" emoji="tvm.CatLine" data-testid="custom" />
    </>,
  );
  await expect.element(page.getByTestId('picture')).toHaveTextContent('🌊');
  // Read once, without retries. The inner markup leaves out the differing test ids, so both can be
  // compared as text.
  const [none, unknown] = ['none', 'unknown'].map((id) => page.getByTestId(id).element().innerHTML);
  expect(none).toContain('svg');
  expect(unknown).toBe(none);
  await expect
    .element(page.getByTestId('custom'))
    .toHaveStyle({ backgroundColor: 'rgb(0, 0, 255)', color: 'rgb(255, 255, 255)' });
});

test('a colour is chosen by hand, by keys or by its digits', async () => {
  const onSave = vi.fn();
  const anchorRef = createRef<HTMLParagraphElement>();
  const picker = { anchorRef, onSave, onClose: () => {}, color: '#ff0000' };
  // Drawn without the picker first: the popover reads `anchorRef.current` while it renders, and
  // the ref is filled only after a commit.
  const screen = await renderInTheme(<p ref={anchorRef}>Here</p>);
  await screen.rerender(
    <>
      <p ref={anchorRef}>Here</p>
      <StackColorPicker {...picker} open />
    </>,
  );
  const digits = page.getByRole('textbox', { name: 'Hex:' });
  const save = page.getByTestId('color-picker-save');
  // One step right is 0.01 of 360, a hue of 3.6. Green becomes 3.6 / 60 * 255 = 15.3, which is
  // "0f".
  page.getByRole('slider', { name: 'Hue' }).element().focus();
  await userEvent.keyboard('{ArrowRight}');
  await expect.element(digits).toHaveValue('#ff0f00');
  await digits.fill('#12');
  await save.click();
  await expect.element(page.getByText('Not a valid HEX color')).toBeVisible();
  expect(onSave).not.toHaveBeenCalled();
  await digits.fill('#0F0');
  await expect
    .element(page.getByRole('slider', { name: 'Custom color' }))
    .toHaveAttribute('aria-valuetext', 'Saturation 100 %, Brightness 100 %');
  await save.click();
  // Saved as typed, neither lengthened to six digits nor put in lower case.
  expect(onSave).toHaveBeenCalledWith('#0F0');
});
