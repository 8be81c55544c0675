import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { selectionTint } from '#ui/design/tokens/tints.ts';

const { Radius } = designTokens;

const around = style({ position: 'relative', borderRadius: Radius.Medium });

export const selectable = recipe({
  base: [around],
  variants: { isSelected: { true: { background: selectionTint }, false: {} } },
});

export const box = recipe({
  base: {
    position: 'absolute',
    zIndex: 1,
    opacity: 0,
    selectors: {
      [`${around}:hover > &, ${around}:focus-within > &`]: { opacity: 1 },
    },
  },
  variants: {
    place: {
      margin: { top: 18, left: -18 },
      corner: { top: 8, left: 8 },
    },
    isShown: { true: { opacity: 1 }, false: {} },
  },
});
