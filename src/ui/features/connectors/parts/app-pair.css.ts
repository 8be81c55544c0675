/*
 * Styles two logo tiles with a slot between them, and the line with a round sign that can stand in
 * that slot to show success or failure.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Utilities } = designTokens;

export const pair = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 14,
});

/**
 * The border is drawn as a shadow, so it takes nothing from the 60 px of the tile.
 */
export const tile = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 60,
  height: 60,
  borderRadius: Radius.XXLarge,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
  color: Color['Text Base'],
});

/** As wide in each state, so that nothing moves between them. */
export const middle = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 52,
});

/**
 * Wider than the 52 px slot and kept from shrinking, so it reaches 2 px past it on both sides,
 * leaving 12 of the 14 px gap. On failure the 6 px pattern, half of it transparent, makes dashes
 * of 3 px with gaps of 3 px.
 */
export const line = recipe({
  base: {
    position: 'relative',
    display: 'flex',
    alignItems: 'center',
    flexShrink: 0,
    width: 56,
    height: 2,
    borderRadius: 1,
  },
  variants: {
    state: {
      success: { background: Color['Success Base'] },
      failure: {
        backgroundImage: `linear-gradient(90deg, ${Color['Border Bold']} 50%, transparent 50%)`,
        backgroundSize: '6px 2px',
      },
    },
  },
});

/**
 * Centred on the line: (56 - 24) / 2 = 16. The ring in the colour of the background cuts the line
 * off around it.
 */
export const sign = recipe({
  base: {
    position: 'absolute',
    left: 16,
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    width: 24,
    height: 24,
    borderRadius: Radius.Circular,
    boxShadow: `0 0 0 4px ${Color['Background Base']}`,
  },
  variants: {
    state: {
      success: { background: Color['Success Base'], color: Color['Success On Base'] },
      failure: { background: Color['Alert Base'], color: Color['Alert On Base'] },
    },
  },
});
