/*
 * The look of the lines that stand before the first message.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const text = style({
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
});
