/*
 * Measures rendered badges in a real browser to pin down when `Badge` is a pill and when it is a
 * dot.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { Check } from '../icons/component-glyphs.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Badge } from './badge.tsx';

it('is a pill around a text, also around 0, and a dot without one', async () => {
  await renderInTheme(
    <>
      <Badge data-testid="zero">{0}</Badge>
      <Badge data-testid="icon" withIconEnd={Check} />
      <Badge data-testid="dot" />
    </>,
  );
  const height = (id: string) => page.getByTestId(id).element().getBoundingClientRect().height;
  await expect.element(page.getByTestId('zero')).toHaveTextContent('0');
  // 0 is falsy yet counts as text, and an icon alone also keeps the full 16 pixels.
  expect([height('zero'), height('icon'), height('dot')]).toEqual([16, 16, 6]);
});
