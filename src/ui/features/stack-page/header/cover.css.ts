/*
 * Styles the cover of a stack: a coloured background, a picture laid over it and a row of buttons
 * in the corner. The component sets the colour inline through `band`.
 */
import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { dimmedInDark } from '#ui/design/tokens/surfaces.ts';

const { Color, Motion, Radius } = designTokens;

export const band = createVar();

/**
 * The selector with the attribute is more specific than the class alone, so a plain cover ignores
 * `band`.
 */
export const cover = style({
  position: 'relative',
  height: 108,
  borderRadius: Radius.XLarge,
  background: band,
  selectors: { '&[data-is-plain]': { background: Color['Background Subtle'] } },
});

/**
 * Rounds its own corners, because the cover doesn't clip what it holds.
 */
export const image = style({
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  borderRadius: 'inherit',
  objectFit: 'cover',
  ...dimmedInDark,
});

/** The buttons show while somebody is at the header. */
export const buttons = style({
  position: 'absolute',
  insetInlineEnd: 12,
  bottom: 12,
  display: 'flex',
  gap: 4,
  opacity: 0,
  transition: `opacity ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  selectors: {
    'header:hover &, header:focus-within &': { opacity: 1 },
    // What they have opened has the keyboard.
    '&:has([aria-expanded="true"])': { opacity: 1 },
  },
});
