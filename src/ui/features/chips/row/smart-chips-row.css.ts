import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const row = style({
  display: 'flex',
  flexWrap: 'wrap',
  gap: 8,
  // The room is there before the chips are.
  minHeight: 32,
});

/** While a tour dims the page: by itself a chip lets through what is below it. */
export const chip = style({
  selectors: {
    '[data-spotlight="true"] &:not([aria-expanded="true"])': {
      background: designTokens.Color['Background Subtle'],
    },
  },
});
