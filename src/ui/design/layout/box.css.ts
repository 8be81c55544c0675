import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

export const box = style({});

// A plain start for every element, buttons and headings too. It weighs nothing, so any class wins.
globalStyle(`:where(${box})`, {
  margin: 0,
  padding: 0,
  borderWidth: 0,
  borderColor: designTokens.Color['Border Base'],
  backgroundColor: 'transparent',
  color: 'inherit',
  font: 'inherit',
});
