import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { edgeWithoutColors } from '../tokens/without-colors.ts';

const { Color, Radius, Spacing, Utilities } = designTokens;

/** Lets the pointer through to what lies below its empty edges. */
export const tooltip = style({ width: 'max-content', pointerEvents: 'none' });

const radii = { basic: Radius.XSmall, rich: Radius.XLarge };

export const inner = recipe({
  base: {
    position: 'relative',
    display: 'flex',
    isolation: 'isolate',
    ...edgeWithoutColors,
    boxShadow: `${Utilities.Boxshadow.Raised}, 0 0 0 1px ${Color['Border Subtle']}`,
  },
  variants: {
    direction: {
      // The room that the bubble moves into when it opens.
      up: { flexDirection: 'column', marginTop: Spacing['16'] },
      down: { flexDirection: 'column', marginBottom: Spacing['16'] },
      left: {},
      right: {},
    },
    variant: { basic: { borderRadius: radii.basic }, rich: { borderRadius: radii.rich } },
    shouldDisablePointerEvents: { true: {}, false: { pointerEvents: 'auto' } },
  },
});

export const content = recipe({
  // A single long word, such as an address, would widen it beyond the window.
  base: { backgroundColor: Color['Background Raised'], minWidth: 0 },
  variants: {
    variant: {
      basic: { borderRadius: radii.basic, padding: `${Spacing['8']} ${Spacing['12']}` },
      rich: { borderRadius: radii.rich, padding: Spacing['24'], overflow: 'hidden' },
    },
    direction: { up: {}, down: {}, left: {}, right: {} },
  },
});

/** Over the top and side padding of a rich bubble. */
export const illustration = style({
  margin: `calc(${Spacing['24']} * -1) calc(${Spacing['24']} * -1) ${Spacing['16']}`,
});

export const arrow = style({
  position: 'absolute',
  zIndex: -1,
  width: 12,
  height: 12,
  rotate: '45deg',
  borderRadius: 2,
  boxShadow: `${Utilities.Boxshadow.Raised}, 0 0 0 1px ${Color['Border Subtle']}`,
  backgroundColor: Color['Background Raised'],
});
