/*
 * Takes one mounted icon through several addresses, to check that the image shows only once it has
 * loaded large enough, and that the outcome for one address doesn't stick to the next.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Favicon } from './favicon.tsx';

/**
 * Nothing is drawn on the canvas: only the image's own width and height count for the minimum.
 */
function image(pixels: number): string {
  const canvas = Object.assign(document.createElement('canvas'), { width: pixels, height: pixels });
  return canvas.toDataURL();
}

it('shows the icon once it is there and large enough, else what stands in', async () => {
  const icon = (src: string) => (
    <Favicon src={src} alt="Site" minWidth={17} minHeight={17} fallback="link" />
  );
  const { rerender } = await renderInTheme(icon(image(32)));
  await expect.element(page.getByRole('img', { name: 'Site' })).toBeVisible();
  expect(page.getByText('link').query()).toBeNull();
  // The first loads, but its 16 pixels miss the minimum of 17. The fallback has to show for each
  // of the three.
  for (const src of [image(16), 'data:image/png;base64,AAAA', '']) {
    await rerender(icon(src));
    await expect.element(page.getByText('link')).toBeVisible();
    expect(page.getByRole('img', { name: 'Site' }).query()).toBeNull();
  }
  await rerender(icon(image(64)));
  await expect.element(page.getByRole('img', { name: 'Site' })).toBeVisible();
});
