/*
 * Measures the space between label and sub-text in both directions, and checks where the children
 * appear.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { LabelLayout } from './label-layout.tsx';

it.each(['vertical', 'horizontal'] as const)('lays its texts out: %s', async (direction) => {
  await renderInTheme(
    <LabelLayout direction={direction} withLabel="Name" withSubText="Role">
      below
    </LabelLayout>,
  );
  // The text's line, not only its letters.
  const box = (text: string) => {
    // The gap lies between the spans that wrap the texts, so the parent of the match is measured.
    const line = page.getByText(text).element().parentElement;
    if (!line) throw new Error(`no line for ${text}`);
    return line.getBoundingClientRect();
  };
  if (direction === 'vertical') {
    // The default gap of a column comes to 4 pixels, that of a line to 12.
    expect(box('Role').top).toBe(box('Name').bottom + 4);
    await expect.element(page.getByText('below')).toBeVisible();
  } else {
    expect(box('Role').left).toBe(box('Name').right + 12);
    // The children are passed here too, but a horizontal layout leaves them out of the DOM
    // altogether.
    expect(page.getByText('below').query()).toBeNull();
  }
});
