/*
 * Checks in a real browser that `RadioGroup` works by label and keyboard, with an owner that holds
 * the choice.
 */
import { useState } from 'react';
import { expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { RadioGroup } from './radio-group.tsx';

function Sizes() {
  // Starts undefined, so no option is checked before the click.
  const [size, setSize] = useState<number>();
  return (
    <RadioGroup
      withLegend="Size"
      value={size}
      onChange={setSize}
      options={[
        { value: 1, label: 'Small' },
        { value: 2, label: 'Medium', disabled: true },
        { value: 3, label: 'Large' },
      ]}
    />
  );
}

it('chooses by a click on the label and by the arrow keys', async () => {
  await renderInTheme(<Sizes />);
  const group = page.getByRole('radiogroup', { name: 'Size' });
  const radio = (name: string) => group.getByRole('radio', { name });
  // Clicks the text, not the button, and so relies on the label's link to its input.
  await page.getByText('Small').click();
  await expect.element(radio('Small')).toBeChecked();
  await userEvent.keyboard('{ArrowDown}');
  // The arrow passes over 'Medium', which is disabled.
  await expect.element(radio('Large')).toBeChecked();
  await expect.element(radio('Large')).toHaveFocus();
});
