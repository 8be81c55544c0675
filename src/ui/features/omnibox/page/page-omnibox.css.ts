import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

export const box = style({
  position: 'relative',
  selectors: { '&[data-spotlight="true"]': { zIndex: 1 } },
});

const edge = `0 0 0 1px ${Color['Border Base']}`;

export const bar = style({
  position: 'relative',
  borderRadius: Radius.XLarge,
  background: Color['Background Raised'],
  boxShadow: `${edge}, ${Utilities.Boxshadow.Raised}`,
  selectors: {
    '&:focus-within': {
      boxShadow: `0 0 0 1px ${Color['Border Bold']}, ${Utilities.Boxshadow.Raised}`,
    },
    '&[data-open="true"]': { borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
  },
});

export const line = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  boxSizing: 'border-box',
  height: 52,
  padding: '0 10px 0 18px',
});

export const field = style({
  fontSize: Type.Size['Text Large'],
  lineHeight: Type.Lineheight['Text Large'],
});

export const controls = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  padding: '0 10px 8px',
});

/** One surface with the bar above it. */
export const dropdown = style({
  position: 'absolute',
  zIndex: 2,
  top: '100%',
  right: 0,
  left: 0,
  display: 'flex',
  flexDirection: 'column',
  // The page begins with the bar, a greeting above it.
  maxHeight: 'min(560px, calc(100vh - 220px))',
  overflow: 'hidden',
  borderRadius: `0 0 ${Radius.XLarge} ${Radius.XLarge}`,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Bold']}, ${Utilities.Boxshadow.Floating}`,
  // The line between the two belongs to the bar.
  clipPath: 'inset(0 -40px -60px -40px)',
});
