import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const word = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 4,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  lineHeight: Type.Lineheight['Label Small'],
  whiteSpace: 'nowrap',
});
