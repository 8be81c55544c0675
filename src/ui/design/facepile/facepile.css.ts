import { createVar, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';

export const facepile = style({
  position: 'relative',
  display: 'inline-flex',
  justifyContent: 'flex-start',
  // The order of the items among themselves is nobody else's business.
  isolation: 'isolate',
});

/** The first item lies on top. */
export const level = createVar();

export const item = recipe({
  base: {
    position: 'relative',
    display: 'inline-flex',
    flexShrink: 0,
    borderRadius: '50%',
    zIndex: level,
    // The avatar inside shows the ring, in its own shape.
    ':focus-visible': { outline: 'none', zIndex: 1000 },
  },
  variants: {
    isInteractive: { true: { cursor: 'pointer' }, false: {} },
    hasLegacySpacing: {
      true: { selectors: { '&:not(:first-child)': { marginInlineStart: -8 } } },
      false: { selectors: { '&:not(:first-child)': { marginInlineStart: -4 } } },
    },
  },
});
