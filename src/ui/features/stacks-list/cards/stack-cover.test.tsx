/*
 * Renders one cover whose picture loads and one whose data is broken, then counts the images left
 * in each.
 */
import { expect, test } from 'vitest';
import type { Stack } from '#api/records/stack.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { StackCover } from './stack-cover.tsx';

test('a picture that can’t be loaded leaves the colour, not the sign of a broken one', async () => {
  const show = async (url: string) => {
    const stack: Stack = { stack_data: { banner: { active_since_ms: 1, url } } };
    const { container } = await renderInTheme(<StackCover stack={stack}>🌊</StackCover>);
    return () => container.querySelectorAll('img').length;
  };
  const countLoaded = await show('data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg"/>');
  // The error event comes after the render, so the count is polled.
  await expect.poll(await show('data:image/png;base64,broken')).toBe(0);
  // The good picture still stands, so covers don't simply drop their images.
  expect(countLoaded()).toBe(1);
});
