/*
 * Checks what Avatar puts into its tile when a photo fails and for the different kinds of content,
 * and that the text alone decides a person's palette. The tests pass a palette of their own and
 * read the tile's inline background to see whether it was used.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { samplePhoto } from './avatar.examples.tsx';
import { Avatar, type AvatarProps } from './avatar.tsx';
import { pickAvatarPalette } from './avatar-palette.ts';

/**
 * Spelled as browsers write colours back, because it is compared as a string.
 */
const palette = { background: 'rgb(1, 2, 3)', foreground: 'rgb(250, 251, 252)' };

it('shows the initials when the photo fails, and tries the next photo', async () => {
  const props = { alt: 'Ada', colorPalette: palette, children: 'AQ' };
  // The image has no data, so it fires an error and Avatar turns to the initials.
  const { container, rerender } = await renderInTheme(<Avatar {...props} src="data:image/png," />);
  await expect.poll(() => container.querySelector('img')).toBeNull();
  const tile = container.querySelector<HTMLElement>('.tvm-Avatar-text');
  expect(tile?.style.backgroundColor).toBe(palette.background);
  // With an alt the initials are generated content, which textContent doesn't include.
  expect(tile && getComputedStyle(tile, '::before').content).toBe('"AQ"');
  await expect.element(page.getByRole('img', { name: 'Ada' })).toBeVisible();
  await rerender(<Avatar {...props} src={samplePhoto} />);
  await expect.poll(() => container.querySelector('img')?.naturalWidth).toBeGreaterThan(0);
});

it.each<[string, AvatarProps, { text: string; hasPalette: boolean }]>([
  ['a number of people', { children: 7 }, { text: '7', hasPalette: false }],
  ['0, which is no number of people', { children: 0 }, { text: '0', hasPalette: true }],
  [
    'one letter where two are too many',
    { children: 'AQ', size: 'xsmall' },
    { text: 'A', hasPalette: true },
  ],
  ['somebody inactive', { children: 'AQ', isInactive: true }, { text: 'AQ', hasPalette: false }],
  ['a guest, never by photo', { isGuest: true, src: samplePhoto }, { text: '', hasPalette: true }],
])('shows %s', async (_, props, { text, hasPalette }) => {
  // No case has an alt, so the text is a real node here and textContent finds it.
  const { container } = await renderInTheme(<Avatar colorPalette={palette} {...props} />);
  const tile = container.querySelector<HTMLElement>('.tvm-Avatar-text');
  expect(tile?.textContent).toBe(text);
  expect(tile?.style.backgroundColor === palette.background).toBe(hasPalette);
  expect(container.querySelector('img')).toBeNull();
});

it('gives a person the same colours everywhere', () => {
  // toBe compares identity, which holds because the palettes are objects of one fixed list.
  expect(pickAvatarPalette('ada@example.com')).toBe(pickAvatarPalette('ada@example.com'));
  const names = Array.from({ length: 50 }, (_, index) => `person${index}@example.com`);
  // With 8 palettes in the list, more than 4 among 50 names shows that the hash spreads them.
  expect(new Set(names.map(pickAvatarPalette)).size).toBeGreaterThan(4);
});
