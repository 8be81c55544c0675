/*
 * Styles for a list, its rows and their cells. A row sets the gap and radius variables inline, and
 * the rules here read them, so one set of classes serves any distance or corner. Rounded lists add
 * their own classes on top of the plain ones.
 */
import { createVar, fallbackVar, globalStyle, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { insetFocusRing } from '../tokens/focus-ring.ts';

const { Color, Spacing, Type } = designTokens;

/** Between the elements of a row. */
export const gap = createVar();
/** Of the corners of a row. */
export const radius = createVar();

export const list = style({
  display: 'block',
  margin: 0,
  padding: `${Spacing['8']} 0`,
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  fontWeight: Type.Weight.Base,
  color: Color['Text Base'],
  listStyle: 'none',
});

export const roundedList = style({ display: 'flex', flexDirection: 'column', gap: 2 });

/**
 * The wrapper is a span, so it has to be made a block. The rounded variant comes later in the
 * sheet and turns it into a column.
 */
export const wrapper = style({ display: 'block', listStyle: 'none' });

/** What a row holds below itself keeps the same distance as the rows. */
export const roundedWrapper = style({ display: 'flex', flexDirection: 'column', gap: 2 });

/**
 * Clips the cells and their backgrounds to the corners.
 */
export const roundedRow = style({ borderRadius: radius, overflow: 'hidden' });

/**
 * The base clears what browsers give links and buttons, since either may be the row. Spacing
 * changes only the padding above and below; the sides stay the same. Selection has a colour only
 * together with isSelectable, and names the hover state too, or hovering would hide it.
 */
export const row = recipe({
  base: {
    display: 'flex',
    width: '100%',
    margin: 0,
    border: 0,
    backgroundColor: 'transparent',
    color: 'inherit',
    font: 'inherit',
    textAlign: 'start',
    textDecoration: 'none',
    listStyle: 'none',
  },
  variants: {
    verticalAlign: { center: { alignItems: 'center' }, top: { alignItems: 'flex-start' } },
    spacing: {
      xsmall: { padding: `${Spacing['4']} ${Spacing['16']}` },
      small: { padding: `${Spacing['8']} ${Spacing['16']}` },
      medium: { padding: `${Spacing['12']} ${Spacing['16']}` },
      large: { padding: `${Spacing['16']} ${Spacing['16']}` },
    },
    isSelectable: {
      true: {
        cursor: 'pointer',
        ':hover': { backgroundColor: Color['Opacity Surface'] },
        ':active': { backgroundColor: Color['Opacity Surface - State 1'] },
        ':focus-visible': insetFocusRing,
      },
      false: {},
    },
    isSelected: { true: {}, false: {} },
  },
  compoundVariants: [
    {
      variants: { isSelectable: true, isSelected: true },
      style: { selectors: { '&, &:hover': { backgroundColor: Color['Selection Surface'] } } },
    },
  ],
});

/** A cell of a row. */
export const element = style({});

// Only a cell that follows another gets the margin, so three cells have two gaps.
globalStyle(`${element} + ${element}`, { marginInlineStart: fallbackVar(gap, '12px') });

/**
 * Without the zero minimum, a flex item would not shrink below its longest word.
 */
export const content = style({ flex: 1, minWidth: 0, overflowWrap: 'break-word' });

/**
 * Keeps its width when room is short, so the content gives way.
 */
export const accessory = style({ display: 'flex', alignItems: 'center', flexShrink: 0 });
