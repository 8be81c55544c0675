/*
 * Lays a list out in one row whose columns shrink when room runs out, so that labels end in an
 * ellipsis instead of wrapping. The list sets a unit of space for its size, and the gaps, bullets
 * and avatars inside take their distances from it. For the cut to work, each box from the list
 * down to the label has to give up its automatic minimum width.
 */
import { createVar, globalStyle, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';
import { tabularFigures } from '../tokens/fonts.ts';

const { Color, Radius, Spacing, Type } = designTokens;

/** The space between two items, or half of it where a bullet stands in the middle. */
const unit = createVar();

/**
 * `minmax(0, max-content)` lets a column become narrower than its text but never wider. With
 * bullets the gap is two units, one on each side of the bullet's centre.
 */
export const list = recipe({
  base: {
    display: 'grid',
    gridAutoFlow: 'column',
    gridAutoColumns: 'minmax(0, max-content)',
    alignItems: 'center',
    minWidth: 0,
    color: Color['Text Subtle'],
    ...tabularFigures,
    fontWeight: Type.Weight.Base,
  },
  variants: {
    size: {
      small: {
        vars: { [unit]: Spacing['6'] },
        gridAutoRows: 'minmax(16px, auto)',
        fontSize: Type.Size['Text Small'],
        lineHeight: Type.Lineheight['Label Small'],
      },
      medium: {
        vars: { [unit]: Spacing['8'] },
        gridAutoRows: 'minmax(20px, auto)',
        fontSize: Type.Size['Text Medium'],
        lineHeight: Type.Lineheight['Label Medium'],
      },
    },
    withDividers: {
      bullet: { columnGap: `calc(${unit} * 2)` },
      blank: { columnGap: unit },
    },
  },
});

/**
 * The bullet hangs in the gap before each item but the first and takes no room itself. One unit
 * back is the middle of the gap, and half of its own width more puts its centre there.
 */
export const item = recipe({
  base: {
    position: 'relative',
    display: 'flex',
    alignItems: 'center',
    minWidth: 0,
    borderRadius: Radius.XSmall,
    ':focus-visible': focusRing,
  },
  variants: {
    withDividers: {
      bullet: {
        selectors: {
          '&:not(:first-child)::before': {
            content: '"•" / ""',
            position: 'absolute',
            insetInlineStart: `calc(${unit} * -1)`,
            translate: '-50% 0',
          },
        },
      },
      blank: {},
    },
  },
});

// A flex child doesn't shrink below its content by default, so a long label would run out of the
// item instead of being cut.
globalStyle(`.${item.classNames.base} > *`, { minWidth: 0 });

/**
 * Keeps its width while the label beside it shrinks. Alone in an item it has no margin, which
 * would put the bullets off centre.
 */
export const avatar = style({
  flex: 'none',
  selectors: { '&:not(:last-child)': { marginInlineEnd: unit } },
});

export const icon = recipe({
  base: {
    flex: 'none',
    selectors: {
      '&:not(:last-child)': { marginInlineEnd: 4 },
      // After a label: the chevron of a menu.
      '.tvm-InlineList-label + &': { marginInlineStart: 4 },
    },
  },
  variants: {
    size: { small: { width: 16, height: 16 }, medium: { width: 20, height: 20 } },
  },
});

/**
 * Sets no size, so the box needs one from elsewhere for the image to fill.
 */
export const arbitraryIcon = style({ display: 'inline-flex' });
globalStyle(`${arbitraryIcon} > :is(img, svg)`, { width: '100%', height: '100%' });

/**
 * Removes the browser's own look of a button or link, as the label can be either, and takes font
 * and colour from the list.
 */
export const label = recipe({
  base: {
    appearance: 'none',
    display: 'block',
    minWidth: 0,
    margin: 0,
    padding: 0,
    border: 0,
    background: 'none',
    color: 'inherit',
    font: 'inherit',
    textAlign: 'start',
    textDecoration: 'none',
  },
  variants: {
    isInteractive: {
      true: {
        outline: 'none',
        cursor: 'pointer',
        ':hover': { textDecoration: 'underline' },
        ':active': { color: Color['Text Base'] },
        // The item around it draws the ring, where the text isn't cut.
        selectors: {
          '&:focus-visible': { textDecoration: 'underline', color: Color['Text Base'] },
        },
      },
      false: {},
    },
  },
});

/**
 * The ellipsis needs hidden overflow and a single line together. This inner span does the cutting,
 * so it is also the one that the label component measures.
 */
export const labelText = style({
  display: 'block',
  width: '100%',
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

// The label draws no outline of its own, so this puts the ring on the item. It relies on the label
// being a direct child with its plain class name.
globalStyle(`.${item.classNames.base}:has(> .tvm-InlineList-label:focus-visible)`, focusRing);
