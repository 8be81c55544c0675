/*
 * Styles a result that can be picked and its box, which shows on hover, on focus within, or when
 * its variant says so.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { selectionTint } from '#ui/design/tokens/tints.ts';

/**
 * A plain class, as the box needs its name in a selector and a recipe is a function. Its position
 * makes it what the box is placed against.
 */
const around = style({ position: 'relative', borderRadius: designTokens.Radius.Medium });

export const selectable = recipe({
  base: [around],
  variants: { isSelected: { true: { background: selectionTint }, false: {} } },
});

/** In the margin, where nothing moves when it comes. */
export const box = recipe({
  base: {
    position: 'absolute',
    insetInlineStart: -20,
    insetBlockStart: 18,
    opacity: 0,
    selectors: { [`${around}:hover > &, ${around}:focus-within > &`]: { opacity: 1 } },
  },
  variants: { isShown: { true: { opacity: 1 }, false: {} } },
});
