/*
 * Lays out the library dialog as a side column next to a main column, in which the head keeps its
 * height and the scroller takes the rest. In windows up to 800 px wide the side column becomes a
 * row on top, and the grids drop to two columns. The styles depend on each other through flex
 * sizing: the zero minimum sizes on the way down to the scroller let it shrink and scroll instead
 * of pushing the dialog's content out.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

const narrow = '(max-width: 800px)';

/** Keeps its size whatever is shown. */
export const library = style({
  display: 'flex',
  height: 656,
  maxHeight: 'calc(100vh - 48px)',
  '@media': { [narrow]: { flexDirection: 'column' } },
});

/**
 * With `border-box` the 184 px include the padding and the border, which leaves 184 - 16 - 1 = 167
 * px for the rows.
 */
export const side = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 2,
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 184,
  padding: '18px 8px 8px',
  borderInlineEnd: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Subtle'],
  '@media': {
    [narrow]: {
      flexDirection: 'row',
      alignItems: 'center',
      width: 'auto',
      padding: '12px 60px 0 24px',
      borderInlineEnd: 0,
      background: 'none',
    },
  },
});

/**
 * In a narrow window the title takes the free width, which pushes the rows after it to the far
 * end.
 */
export const sideTitle = style({
  margin: '0 0 14px',
  padding: '0 10px',
  lineHeight: '24px',
  '@media': { [narrow]: { flex: 1, margin: 0, padding: 0 } },
});

/**
 * The current row is found by `aria-current="true"`, so the markup needs no extra class. Its rule
 * has the same weight as the hover rule and wins by standing later: a current row keeps its
 * background below the pointer.
 */
export const sideRow = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  height: 32,
  padding: '0 10px',
  borderRadius: Radius.Small,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  cursor: 'pointer',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&[aria-current="true"]': {
      background: Color['Opacity Surface - State 1'],
      color: Color['Text Base'],
      fontWeight: Type.Weight.Strong,
    },
    '&:focus-visible': insetFocusRing,
  },
});

/**
 * A flex item does not get smaller than its content by default. The zero minimums lift that, for
 * the width beside the side column and for the height below it in a narrow window.
 */
export const main = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
});

export const head = style({ flexShrink: 0, padding: '18px 24px 12px' });

export const titleLine = style({ display: 'flex', alignItems: 'center', gap: 8 });

export const title = style({
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Title Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: '24px',
});

export const text = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const bar = style({ display: 'flex', alignItems: 'center', gap: 8, marginTop: 14 });
export const search = style({ flex: 1, minWidth: 0 });

/**
 * On the right, 14 px of padding and the 10 px of the bar make 24 px, the same as on the left and
 * in `head`. The stable gutter keeps that room when the list is too short to scroll, so the cards
 * do not shift while searching.
 */
export const scroller = style({
  flex: 1,
  minHeight: 0,
  // The scroll bar has 10 px of its own.
  padding: '4px 14px 24px 24px',
  overflowY: 'auto',
  scrollbarGutter: 'stable',
});

const grid = style({ display: 'grid', margin: 0, padding: 0, listStyle: 'none' });

/**
 * `minmax(0, 1fr)` keeps the columns equal. A plain `1fr` would let a long word widen its column.
 */
export const templateGrid = style([
  grid,
  {
    gridTemplateColumns: 'repeat(4, minmax(0, 1fr))',
    gap: '18px 16px',
    '@media': { [narrow]: { gridTemplateColumns: 'repeat(2, minmax(0, 1fr))' } },
  },
]);

export const toneGrid = style([
  grid,
  {
    gridTemplateColumns: 'repeat(3, minmax(0, 1fr))',
    gap: 12,
    '@media': { [narrow]: { gridTemplateColumns: 'repeat(2, minmax(0, 1fr))' } },
  },
]);

export const cell = style({ display: 'grid', minWidth: 0 });

/**
 * `border-box` keeps the bottom padding within the 100% height; added on top, it would make the
 * scroller scroll by 40 px. The padding also lifts the centred content by 20 px.
 */
export const nothing = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 12,
  boxSizing: 'border-box',
  height: '100%',
  paddingBottom: 40,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  textAlign: 'center',
  overflowWrap: 'anywhere',
});

/** What is missing in the list. */
export const failure = style({ marginBottom: 16 });
