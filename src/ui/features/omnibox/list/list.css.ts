/*
 * Lays out the list as a scrolling column of rows, each a flex line of icon, texts and trailing
 * parts. Selection is read from the markup: row, intentKeys and remove look at the aria-selected
 * attribute of the row element, so no class has to change with it. intentKeys and remove build
 * their selectors from the class name of row, which therefore has to be declared before them.
 * Several fixed heights depend on one another, so a change to one needs a look at the others.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The zero minimums let the column become smaller than its rows when it is a flex item itself, so
 * that the list inside scrolls instead of growing.
 */
export const column = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
});

export const list = style({
  flex: 1,
  boxSizing: 'border-box',
  minWidth: 0,
  margin: 0,
  padding: '4px 8px 8px',
  listStyle: 'none',
  overflowY: 'auto',
  overscrollBehavior: 'contain',
  // A row below the end shows that there is more; a bar would only be in its way.
  scrollbarWidth: 'none',
  fontFamily: Type.Family.Text,
});

export const section = style({
  display: 'flex',
  alignItems: 'center',
  boxSizing: 'border-box',
  height: 28,
  padding: '6px 12px 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Label XSmall'],
});

/** Above rows without a section. */
export const hairline = style({
  height: 1,
  margin: '6px 12px',
  background: Color['Border Subtle'],
});

/**
 * Rows are at least 36 pixels high, or exactly 44 with details. The top scroll margin of 32 leaves
 * room for the section heading of 28 when the first row under it is scrolled into view. The hover
 * rule skips the selected row, which would otherwise lose its stronger background under the
 * pointer.
 */
export const row = recipe({
  base: {
    display: 'flex',
    alignItems: 'center',
    gap: 12,
    boxSizing: 'border-box',
    minHeight: 36,
    padding: '0 10px 0 12px',
    borderRadius: Radius.Medium,
    cursor: 'default',
    scrollMargin: '32px 0 8px',
    selectors: {
      '&[aria-selected="true"]': {
        background: Color['Opacity Surface - State 1'],
        // Seen where the system has colors of its own, and no backgrounds.
        outline: '2px solid transparent',
        outlineOffset: -2,
      },
      '&:focus-visible': insetFocusRing,
    },
  },
  variants: {
    hasDetails: { true: { height: 44 }, false: {} },
    /** While the keyboard is in use, the pointer only happens to lie there. */
    isHoverable: {
      true: {
        selectors: {
          '&:hover:not([aria-selected="true"])': { background: Color['Opacity Surface'] },
        },
      },
      false: {},
    },
  },
});

export const icon = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 24,
  color: Color['Text Subtle'],
});

/**
 * Without the zero minimum, a long title would widen this box and push out what follows it, and
 * never reach its ellipsis.
 */
export const texts = style({ display: 'flex', flexDirection: 'column', flex: 1, minWidth: 0 });

const cutOff = {
  minWidth: 0,
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
} as const;

export const title = style({
  ...cutOff,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Label Medium'],
});

export const typedText = style({ fontWeight: Type.Weight.Strong });

/** Something that the search is narrowed to. */
export const chip = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 4,
  height: 20,
  marginLeft: 8,
  padding: '0 8px 0 6px',
  borderRadius: Radius.Circular,
  background: Color['Opacity Surface'],
  fontSize: Type.Size['Text XSmall'],
  verticalAlign: 'middle',
});

export const details = style({
  ...cutOff,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Label Small'],
});

export const dot = style({ padding: '0 6px' });

/**
 * It doesn't shrink for a long title, but gives up at 40% of the row and is cut off there.
 */
export const side = style({
  flexShrink: 0,
  maxWidth: '40%',
  overflow: 'hidden',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

/** The chosen row has the shorter way of Enter. */
export const intentKeys = style({
  selectors: { [`${row.classNames.base}[aria-selected="true"] &`]: { display: 'none' } },
  '@media': { '(width < 600px)': { display: 'none' } },
});

/** As high as the texts that will be there. */
export const waitingTitle = style({ display: 'flex', alignItems: 'center', height: 18 });
/**
 * With the 18 pixels of waitingTitle this makes 34, which fits the 44 of a row with details.
 */
export const waitingDetails = style({ display: 'flex', alignItems: 'center', height: 16 });

/**
 * Hidden by opacity, so its 24 pixels stay reserved and the texts don't shift when it appears.
 * Focus on the row itself also counts as focus-within.
 */
export const remove = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 24,
  height: 24,
  borderRadius: Radius.Small,
  color: Color['Text Subtle'],
  opacity: 0,
  ':hover': { background: Color['Opacity Surface'], color: Color['Text Base'] },
  selectors: {
    [`${row.classNames.base}:is(:hover, :focus-within, [aria-selected="true"]) &`]: { opacity: 1 },
  },
});

/** About the whole list. */
export const notice = style({
  margin: 0,
  padding: '8px 20px 10px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});
