/*
 * Styles both kinds of button groups: their direction, the equal shares at full width and the
 * distances between neighbours. The recipes for buttons are empty and serve to give each button a
 * class by its kind, which the global selectors below combine with the class of the group.
 */
import { globalStyle } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Spacing } = designTokens;

export const group = recipe({
  base: { display: 'inline-block' },
  variants: {
    isFullWidth: { true: { display: 'flex', width: '100%' }, false: {} },
    isVertical: { true: { flexDirection: 'column' }, false: {} },
  },
});

export const button = recipe({
  base: {},
  variants: { transparent: { true: {}, false: {} } },
});

export const iconButton = recipe({
  base: {},
  variants: { circular: { true: {}, false: {} } },
});

const { isFullWidth, isVertical } = group.classNames.variants;
const { true: transparent, false: opaque } = button.classNames.variants.transparent;
const { true: circular, false: square } = iconButton.classNames.variants.circular;
const row = `.${isVertical.false} >`;

// Equal shares, also of buttons that ask for the whole width.
globalStyle(`.${isFullWidth.true}.${isVertical.false} > *`, { flex: '1 1 0', minWidth: 0 });
globalStyle(`${row} .${opaque}:not(:last-child)`, { marginInlineEnd: Spacing['8'] });
// A transparent button has no edge that would keep its text from the next.
globalStyle(`${row} .${transparent}:not(:last-child)`, { marginInlineEnd: Spacing['16'] });
// Adds to the 8 that the opaque button before it already has, so the gap is 16 on this side too.
globalStyle(`${row} .${opaque} + .${transparent}`, { marginInlineStart: Spacing['8'] });
globalStyle(`.${isVertical.true} > :not(:last-child)`, { marginBottom: Spacing['8'] });

globalStyle(`.${square}:not(:last-child)`, { marginInlineEnd: Spacing['4'] });
globalStyle(`.${circular}:not(:last-child)`, { marginInlineEnd: Spacing['8'] });
// The square button brings 4 of its own, so these two stand 8 apart, like two circular ones.
globalStyle(`.${square} + .${circular}`, { marginInlineStart: Spacing['4'] });
