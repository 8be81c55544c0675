/*
 * Styles for a table that shows a line diff: two narrow number columns, a sign column, and a text
 * column that takes the remaining width. The number, sign and text cells all build on one private
 * cell style.
 */
import { style, styleVariants } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { tabularFigures } from '../tokens/fonts.ts';

const { Color, Type } = designTokens;

/**
 * With the fixed layout, widths come from the columns and not from the contents, so rows added
 * later do not shift them.
 */
export const table = recipe({
  base: {
    position: 'relative',
    width: '100%',
    tableLayout: 'fixed',
    borderCollapse: 'collapse',
    color: Color['Text Base'],
    fontSize: Type.Size['Text Small'],
    lineHeight: '20px',
  },
  variants: {
    font: {
      text: { fontFamily: Type.Family.Text },
      code: { fontFamily: Type.Family.Monospace, fontSize: 12 },
    },
  },
});

export const numberColumn = style({ width: 34 });

export const signColumn = style({ width: 24 });

/**
 * With the 20px line height, a row of one line is 24px high.
 */
const cell = style({ padding: '2px 0', verticalAlign: 'top' });

export const row = styleVariants({
  added: { backgroundColor: Color['Success Surface'] },
  removed: { backgroundColor: Color['Alert Surface'] },
  unchanged: {},
});

/**
 * Numbers and signs cannot be selected, so copying takes only the text.
 */
export const number = style([
  cell,
  {
    ...tabularFigures,
    paddingInlineEnd: 8,
    color: Color['Text Subtle'],
    fontSize: 11,
    textAlign: 'end',
    userSelect: 'none',
  },
]);

export const sign = style([cell, { textAlign: 'center', userSelect: 'none' }]);

/**
 * Keeps indentation, yet wraps even a long unbroken word.
 */
export const text = style([
  cell,
  { paddingInlineEnd: 20, whiteSpace: 'pre-wrap', overflowWrap: 'anywhere' },
]);

export const separator = style({
  height: 22,
  padding: '0 20px 0 100px',
  backgroundColor: Color['Background Subtle'],
  color: Color['Text Subtle'],
});
