import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

/** Stands where the text stood, and looks like it: nothing moves when the editing begins. */
export const field = style({
  selectors: {
    '&&': {
      boxSizing: 'border-box',
      width: 'calc(100% + 12px)',
      margin: '-2px -6px',
      padding: '2px 6px',
      border: 0,
      borderRadius: Radius.Small,
      backgroundColor: Color['Opacity Surface'],
      color: 'inherit',
      font: 'inherit',
      letterSpacing: 'inherit',
      lineHeight: 'inherit',
    },
  },
});

/** A text that a click turns into a field. */
export const text = style({
  width: 'max-content',
  maxWidth: 'calc(100% + 12px)',
  margin: '-2px -6px',
  padding: '2px 6px',
  borderRadius: Radius.Small,
  color: 'inherit',
  font: 'inherit',
  letterSpacing: 'inherit',
  lineHeight: 'inherit',
  textAlign: 'start',
  cursor: 'text',
  overflowWrap: 'anywhere',
  selectors: { '&:hover': { backgroundColor: Color['Opacity Surface'] } },
});
