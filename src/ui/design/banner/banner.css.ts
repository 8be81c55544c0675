/*
 * Styles the parts of `Banner`: the tinted box, the icon, the content with its message and
 * actions, and the close button. The box is the positioned ancestor of the close button, which
 * takes no room in the row, so the box reserves padding for it. `tints` is shared with the system
 * banner.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Spacing } = designTokens;

/**
 * Up to this width the content becomes a column and the actions lose the margin that pushes them
 * to the end.
 */
const narrow = '(max-width: 600px)';

/** The tint of each kind of notice. */
export const tints = {
  neutral: { backgroundColor: Color['Opacity Surface'] },
  attention: { backgroundColor: Color['Primary Surface'] },
  success: { backgroundColor: Color['Success Surface'] },
  warning: { backgroundColor: Color['Warning Surface'] },
  alert: { backgroundColor: Color['Alert Surface'] },
};

/**
 * The order of the variants matters: `withCloseBtn` comes after `variant`, so its end padding
 * isn't reset by the `padding` shorthand of a rich banner. The compound variant then raises it
 * from 48 to 56 for rich ones.
 */
export const banner = recipe({
  base: {
    position: 'relative',
    boxSizing: 'border-box',
    display: 'flex',
    alignItems: 'flex-start',
    minHeight: 40,
    padding: `${Spacing['8']} ${Spacing['16']}`,
    color: Color['Text Base'],
  },
  variants: {
    variant: {
      basic: {},
      rich: { padding: `${Spacing['16']} ${Spacing['24']} ${Spacing['20']}` },
    },
    type: tints,
    withCloseBtn: { true: { paddingInlineEnd: 48 }, false: {} },
    withPictogram: { true: {}, false: {} },
    withIcon: { true: {}, false: {} },
    isVis2023: { true: {}, false: {} },
  },
  compoundVariants: [
    { variants: { variant: 'rich', withCloseBtn: true }, style: { paddingInlineEnd: 56 } },
    { variants: { variant: 'rich', withPictogram: true }, style: { alignItems: 'center' } },
  ],
});

export const icon = recipe({
  base: {
    display: 'flex',
    flexShrink: 0,
    marginInlineEnd: Spacing['8'],
    color: Color['Text Base'],
  },
  variants: {
    variant: {
      // The ink of an icon stands further inside than a text.
      basic: { marginInlineStart: -4 },
      rich: { marginInlineEnd: Spacing['16'] },
    },
  },
});

/**
 * Must be defined before `actions`, whose selector reads the class name of the rich variant while
 * the module loads.
 */
export const content = recipe({
  base: {
    flex: '1 1 0',
    minWidth: 0,
    minHeight: 24,
    display: 'flex',
    columnGap: Spacing['16'],
    rowGap: Spacing['8'],
    '@media': { [narrow]: { flexDirection: 'column', alignItems: 'flex-start' } },
  },
  variants: {
    variant: {
      basic: { alignItems: 'center' },
      rich: { flexDirection: 'column', alignItems: 'flex-start', rowGap: Spacing['16'] },
    },
  },
});

/**
 * The zero minimum lets the message shrink beside the actions, and a long word breaks instead of
 * widening the banner.
 */
export const message = style({ flex: '0 1 auto', minWidth: 0, overflowWrap: 'anywhere' });

export const actions = style({
  display: 'inline-flex',
  flexShrink: 0,
  flexWrap: 'wrap',
  gap: Spacing['8'],
  marginInlineStart: 'auto',
  selectors: {
    // Below the message they begin where it does.
    [`${content.classNames.variants.variant.rich} > &`]: { marginInlineStart: 0 },
  },
  '@media': { [narrow]: { marginInlineStart: 0 } },
});

/**
 * Lies over the end padding that `withCloseBtn` adds to the banner.
 */
export const closeButton = recipe({
  base: { position: 'absolute', insetInlineEnd: Spacing['8'] },
  variants: { variant: { basic: { top: 4 }, rich: { top: Spacing['12'] } } },
});
