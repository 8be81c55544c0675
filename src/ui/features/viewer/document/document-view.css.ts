/*
 * Lays out the row that holds a document's sidebar and pages, and the page counter with digits of
 * equal width.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const view = style({
  position: 'relative',
  display: 'flex',
  flex: 1,
  width: '100%',
  minHeight: 0,
});

export const counter = style({
  padding: '6px 12px',
  color: designTokens.Color['Text Subtle'],
  fontSize: 13,
  fontVariantNumeric: 'tabular-nums',
});
