/*
 * Checks which links of a breadcrumb stay on the line and which go into the overflow menu, by
 * width and by count. Paths are written as strings with a letter for each link, and `show` turns a
 * result back into letters, so 'acd / b' means that only b is in the menu.
 */
import { expect, it } from 'vitest';
import { layoutByCount, layoutByWidth, type WidthLayoutOptions } from './breadcrumb-layout.ts';

const path = (names: string) => [...names].map((name) => ({ name, width: 100 }));
const show = ({
  inline,
  overflow,
}: ReturnType<typeof layoutByWidth<{ name: string; width: number }>>) =>
  [inline, overflow].map((segments) => segments.map(({ name }) => name).join('')).join(' / ');

function byWidth(names: string, availableWidth: number, options?: Partial<WidthLayoutOptions>) {
  return show(
    layoutByWidth(path(names), {
      availableWidth,
      dividerWidth: 10,
      overflowButtonWidth: 30,
      hasTrailingDivider: false,
      isRootOverflow: false,
      alwaysShowRoot: false,
      ...options,
    }),
  );
}

// The button for the menu takes 30 and a divider of its own: a, c and d with it make 300 + 30 + 30
// = 360, so 359 hides c as well. A trailing divider adds 10 to the 430. The last link always
// stays, no more than five are shown even at 5000, and `isRootOverflow` wins over
// `alwaysShowRoot`.
it.each<[names: string, width: number, options: Partial<WidthLayoutOptions>, shown: string]>([
  // Four links and three dividers are 430 wide.
  ['abcd', 430, {}, 'abcd / '],
  ['abcd', 429, {}, 'acd / b'],
  ['abcd', 430, { hasTrailingDivider: true }, 'acd / b'],
  ['abcd', 360, {}, 'acd / b'],
  ['abcd', 359, {}, 'ad / bc'],
  ['abcd', 249, {}, 'd / abc'],
  ['abcd', 0, {}, 'd / abc'],
  ['abcd', 0, { alwaysShowRoot: true }, 'ad / bc'],
  ['abcd', 249, { isRootOverflow: true, alwaysShowRoot: true }, 'd / abc'],
  ['abcd', 359, { isRootOverflow: true }, 'cd / ab'],
  ['abcdefg', 5000, {}, 'adefg / bc'],
  ['abcdefg', 5000, { isRootOverflow: true }, 'cdefg / ab'],
  ['a', 0, {}, 'a / '],
])('%s in %i pixels with %j: %s', (names, width, options, shown) => {
  expect(byWidth(names, width, options)).toBe(shown);
});

it('settles at every width, and shows all links before they are measured', () => {
  // Nothing is compared here; the loop only has to finish without an error at each width.
  for (let width = 0; width <= 600; width++) {
    for (const isRootOverflow of [true, false]) byWidth('abcdef', width, { isRootOverflow });
  }
  // A width of 0 stands for a link not yet measured. All three are shown even though their two
  // dividers alone exceed the available 0.
  const unmeasured = path('abc').map(({ name }) => ({ name, width: 0 }));
  const options = { dividerWidth: 10, overflowButtonWidth: 30, hasTrailingDivider: false };
  expect(
    show(
      layoutByWidth(unmeasured, {
        ...options,
        availableWidth: 0,
        isRootOverflow: false,
        alwaysShowRoot: false,
      }),
    ),
  ).toBe('abc / ');
});

// The count includes the root when it is shown: 3 gives a, d and e, or c, d and e when the root is
// hidden. With 1 only the last link remains.
it.each([
  [3, false, 'ade / bc'],
  [3, true, 'cde / ab'],
  [1, false, 'e / abcd'],
  [5, false, 'abcde / '],
])('shows %i links, root hidden: %s', (count, isRootOverflow, shown) => {
  expect(show(layoutByCount(path('abcde'), { count, isRootOverflow }))).toBe(shown);
});
