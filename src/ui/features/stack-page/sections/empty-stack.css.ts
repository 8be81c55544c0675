/*
 * Styles the dashed box that an empty stack shows in place of items, and the short text in it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

/**
 * With border-box the minimum height includes padding and border: 200 - 2 × 24 - 2 × 1.5 leaves
 * 149 pixels for the content.
 */
export const place = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 8,
  boxSizing: 'border-box',
  minHeight: 200,
  marginBottom: 24,
  padding: 24,
  border: `1.5px dashed ${Color['Border Base']}`,
  borderRadius: Radius.XLarge,
  color: Color['Text Subtle'],
  textAlign: 'center',
});

export const text = style({
  maxWidth: 320,
  margin: 0,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textWrap: 'balance',
});
