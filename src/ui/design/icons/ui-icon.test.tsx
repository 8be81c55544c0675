/*
 * Checks how an icon's pixels, classes, margin and role follow from its own props and from the
 * control around it. The cases of the table are rendered one by one and measured in the browser,
 * since the margin is read from the computed style.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Check } from './component-glyphs.ts';
import { type IconOverrides, IconOverridesContext } from './icon-overrides.ts';
import { UIIcon, type UIIconProps } from './ui-icon.tsx';

const control = { UIIconOverrides: { size: 'medium', isOpticallyAligned: true } } as const;

// After the title, props and overrides come the expected width, class and left margin. The margin
// is floor(pixels / -4) + 2: 24 gives -6 + 2 = -4, and 18 gives floor(-4.5) + 2 = -3. Of "20.5px"
// only the first run of digits counts, so 20; "2em" is no number, so the 32 of `large` stays.
it.each<[string, Partial<UIIconProps>, IconOverrides, number, string, number]>([
  ['12 is small', { size: 12 }, {}, 16, 'tvm-UIIcon--small', 0],
  ['20 is medium', { size: 20 }, {}, 24, 'tvm-UIIcon--standard', 0],
  [
    'a height in pixels wins over the size',
    { height: '20.5px' },
    {},
    20,
    'tvm-UIIcon--standard',
    0,
  ],
  ['a height in em does not', { height: '2em', size: 'large' }, {}, 32, 'tvm-UIIcon', 0],
  [
    'the control wins over the icon',
    { size: 'large' },
    control,
    24,
    'tvm-UIIcon--is-optically-aligned',
    -4,
  ],
  ['alignment rounds outwards', { height: 18, isOpticallyAligned: true }, {}, 18, 'tvm-UIIcon', -3],
])('%s', async (_, props, overrides, pixels, className, margin) => {
  const { container } = await renderInTheme(
    <IconOverridesContext value={overrides}>
      <UIIcon src={Check} {...props} />
    </IconOverridesContext>,
  );
  const image = container.querySelector('svg');
  expect(image?.getBoundingClientRect().width).toBe(pixels);
  // `closest` begins with the image itself, so this finds the class on the image and also on the
  // span around an aligned one.
  expect(image?.closest('.tvm-UIIcon')).toHaveClass(className);
  expect(image && getComputedStyle(image).marginLeft).toBe(`${margin}px`);
});

it('is decoration until it has a label', async () => {
  const { container, rerender } = await renderInTheme(<UIIcon src={Check} />);
  expect(container.querySelector('svg')?.role).toBe('presentation');
  await rerender(<UIIcon src={Check} aria-label="Done" />);
  await expect.element(page.getByRole('img', { name: 'Done' })).toBeVisible();
});
