/*
 * Styles the button that opens the icon picker, the fixed box around its emojis and the row of
 * round colour swatches below.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius } = designTokens;

export const trigger = style({
  flexShrink: 0,
  borderRadius: Radius.XLarge,
  selectors: { '&:focus-visible': focusRing },
});

/** As large while it is only loading, with room for the outline of its field. */
export const picker = style({ boxSizing: 'border-box', width: 308, height: 352, padding: 2 });

export const colors = style({ display: 'flex', gap: 8, padding: '12px 2px 2px' });

/**
 * The rings are inset shadows, so the checked swatch goes from 1px to 2px without growing or
 * moving its neighbours.
 */
export const color = style({
  width: 26,
  height: 26,
  borderRadius: Radius.Circular,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  selectors: {
    '&[aria-checked="true"]': { boxShadow: `inset 0 0 0 2px ${Color['Text Base']}` },
    '&:focus-visible': focusRing,
  },
});
