import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

export const box = style({ position: 'relative', scrollMargin: 8 });

export const field = recipe({
  variants: {
    look: {
      raised: {
        fontSize: Type.Size['Text Large'],
        lineHeight: Type.Lineheight['Text Large'],
      },
      quiet: {
        fontSize: Type.Size['Text Medium'],
        lineHeight: Type.Lineheight['Text Medium'],
      },
    },
  },
});

/** One surface with the bar above it. */
export const dropdown = recipe({
  base: {
    position: 'absolute',
    zIndex: 2,
    top: '100%',
    right: 0,
    left: 0,
    display: 'flex',
    flexDirection: 'column',
    overflow: 'hidden',
    borderRadius: `0 0 ${Radius.XLarge} ${Radius.XLarge}`,
    background: Color['Background Raised'],
    outline: '1px solid transparent',
    boxShadow: `0 0 0 1px ${Color['Border Bold']}, ${Utilities.Boxshadow.Floating}`,
    // The line between the two belongs to the bar.
    clipPath: 'inset(0 -40px -60px -40px)',
  },
  variants: {
    // What is left of the window below the bar.
    look: {
      // There is a greeting above it.
      raised: { maxHeight: 'min(560px, calc(100vh - 220px))' },
      quiet: { maxHeight: 'min(560px, calc(100vh - 120px))' },
    },
  },
});
