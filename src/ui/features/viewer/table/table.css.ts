/*
 * Lays out a scrolling box, an area of full size in it, and the drawn part of the table placed
 * upon that. Positions are computed from rowHeight in scripts, so rows must be exactly that high.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { paperSurface } from '#ui/design/tokens/surfaces.ts';

const { Color, Type } = designTokens;

/** Pixels. */
export const rowHeight = 28;
/**
 * A shadow draws the right and bottom edges without taking room, as a border would.
 */
const line = `inset -1px -1px ${Color['Border Subtle']}`;

export const view = style({
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  minHeight: 0,
  background: paperSurface,
});

export const sheets = style({ display: 'flex', flexWrap: 'wrap', gap: 4, padding: '8px 12px' });

export const scroller = style({
  flex: 1,
  minHeight: 0,
  overflow: 'auto',
  ':focus-visible': insetFocusRing,
});

/** As large as all of the table. */
export const whole = style({ position: 'relative' });

/**
 * The fixed layout takes widths from the columns, not from whichever values are drawn, so they
 * don't jump while scrolling.
 */
export const table = style({
  position: 'absolute',
  tableLayout: 'fixed',
  borderCollapse: 'separate',
  borderSpacing: 0,
  color: Color['Text Base'],
  fontSize: 13,
  fontVariantNumeric: 'tabular-nums',
});

export const cell = style({
  boxSizing: 'border-box',
  height: rowHeight,
  overflow: 'hidden',
  padding: '0 10px',
  boxShadow: line,
  textAlign: 'start',
  textOverflow: 'ellipsis',
  unicodeBidi: 'plaintext',
  whiteSpace: 'pre',
});

/**
 * Stays at the top of the scroller, with a background of its own as rows pass beneath.
 */
export const head = style([
  cell,
  {
    position: 'sticky',
    top: 0,
    background: paperSurface,
    fontWeight: Type.Weight.Strong,
  },
]);

export const note = style({
  padding: '8px 16px',
  color: Color['Text Subtle'],
  fontSize: 13,
});
