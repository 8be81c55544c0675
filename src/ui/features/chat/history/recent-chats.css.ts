/*
 * Styles a small, subdued heading and the column of rows that belongs to it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const heading = style({
  margin: '16px 0 4px',
  padding: '0 9px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text XSmall'],
});

/**
 * Zero margin and padding and no markers remove the browser's default look of a list.
 */
export const rows = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 2,
  margin: 0,
  padding: 0,
  listStyle: 'none',
});
