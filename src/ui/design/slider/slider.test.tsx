/*
 * Checks the slider in a browser: moving it by keyboard, the bubble, new values from the owner,
 * and the props that it refuses.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Slider, type SliderProps } from './slider.tsx';

it('follows the user, shows the value above the thumb, and obeys its owner', async () => {
  const onChange = vi.fn();
  const slider = (value: number) => (
    <div style={{ width: 200, padding: 60 }}>
      <Slider
        aria-label="Size"
        min={5}
        value={value}
        onChange={onChange}
        labelFn={(v) => `${v} px`}
      />
    </div>
  );
  const { rerender } = await renderInTheme(slider(10));
  const input = page.getByRole('slider', { name: 'Size' });
  await expect.element(input).toHaveAttribute('aria-valuemin', '5');
  // The default maximum of 100 is not repeated as an attribute, while a minimum other than 0 is.
  expect(input.element().getAttribute('aria-valuemax')).toBeNull();
  await userEvent.tab();
  // One key press adds the default step of 1. The owner still passes 10 here, yet the bubble says
  // 11, because the slider keeps its own shown value until the prop changes.
  await userEvent.keyboard('{ArrowRight}');
  expect(onChange).toHaveBeenLastCalledWith(11);
  await expect.element(page.getByText('11 px')).toBeVisible();
  await rerender(slider(40));
  await expect.element(input).toHaveValue('40');
});

it.each<[SliderProps, string]>([
  [{ min: 2, max: 1 }, 'The min of the Slider component should be less than or equal to the max.'],
  [{ step: 0 }, 'The min step should be greater than 0.'],
  [{ value: -1 }, 'The value should be equal or greater than min '],
  [{ value: 101 }, 'The value should be equal or less than max '],
])('refuses %j', async (props, message) => {
  // React reports errors from rendering on the console, which would fill the output with failures
  // that are expected here.
  const onError = vi.spyOn(console, 'error').mockImplementation(() => {});
  // The last two cases fail against the default range of 0 to 100.
  await expect(renderInTheme(<Slider {...props} />)).rejects.toThrow(
    `tvm-components - Invariant: ${message}`,
  );
  onError.mockRestore();
});
