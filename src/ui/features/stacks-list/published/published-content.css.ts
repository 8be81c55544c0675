/*
 * Styles shared by the page of published content, its tables and the dialog that chooses a stack.
 * The page scrolls as a whole, while the choices in the dialog scroll within a height of their
 * own.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { cutText, detailText } from '#ui/design/tokens/row-texts.ts';
import { selectionTint } from '#ui/design/tokens/tints.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The page is its own scroller. The stable gutter keeps the width the same when a short tab
 * replaces one that needs a scrollbar.
 */
export const page = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 16,
  boxSizing: 'border-box',
  height: '100%',
  padding: '28px 32px 32px',
  overflowY: 'auto',
  scrollbarGutter: 'stable',
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  gap: 24,
  padding: '16px 0 12px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const cell = style({ display: 'flex', alignItems: 'center', gap: 10, minWidth: 0 });

export const name = style({
  ...cutText,
});

export const quiet = style({
  ...detailText,
});

export const twoLines = style({ display: 'grid', gap: 2, minWidth: 0 });

export const notice = style({ display: 'grid', justifyItems: 'center', gap: 12, padding: 48 });

/** The parts that a narrow window has no room for. */
export const wideOnly = style({ '@media': { '(width < 800px)': { display: 'none' } } });

export const label = style({
  display: 'block',
  margin: '16px 0 8px',
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

/**
 * Rows of 40 with gaps of 2 make five rows 208 high and six 250, so at 240 the sixth is cut a
 * little and shows that there is more. The margin of -8px offsets the padding of a row, which
 * lines its content up with the label above.
 */
export const choices = style({
  display: 'grid',
  gap: 2,
  maxHeight: 240,
  margin: '8px -8px 0',
  padding: 0,
  overflowY: 'auto',
  listStyle: 'none',
});

/**
 * A chosen row keeps its tint under the pointer: both selectors weigh the same, so the later one
 * wins. The focus ring is drawn inside because the scrolling list would clip one outside.
 */
export const choice = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  width: '100%',
  height: 40,
  padding: '0 8px',
  borderRadius: Radius.Medium,
  textAlign: 'start',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&[aria-pressed="true"]': { background: selectionTint },
    '&:focus-visible': insetFocusRing,
  },
});

/**
 * Takes the free width, which puts the check mark at the end of the row.
 */
export const choiceName = style([name, { flex: 1 }]);

export const error = style({ color: Color['Alert Base'], textAlign: 'end' });
