/*
 * Styles a block of error text that keeps its line breaks and scrolls beyond 40% of the window's
 * height.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const details = style({
  margin: 0,
  maxHeight: '40vh',
  overflow: 'auto',
  whiteSpace: 'pre-wrap',
  overflowWrap: 'anywhere',
  fontSize: 12,
  lineHeight: '18px',
  color: designTokens.Color['Text Subtle'],
});
