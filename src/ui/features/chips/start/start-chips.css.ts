import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const chips = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 12,
  selectors: { '&[data-spotlight="true"]': { position: 'relative', zIndex: 1 } },
});

/** Dims the rest of the page, which can be used all the same. */
export const spotlight = style({
  position: 'fixed',
  // Below the chips, and with them above the page.
  zIndex: -1,
  inset: 0,
  background: designTokens.Color['Utility Overlay'],
  pointerEvents: 'none',
});
