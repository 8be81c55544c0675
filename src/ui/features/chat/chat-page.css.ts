/*
 * Centres a short text in a column that fills its container's height, with the padding counted as
 * part of that height.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const notice = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 12,
  boxSizing: 'border-box',
  height: '100%',
  padding: 32,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  textAlign: 'center',
});
