/*
 * Styles the percentage and the bar of an upload row; fixed widths keep both steady as progress
 * runs.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Type } = designTokens;

export const percent = style({
  ...tabularFigures,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  whiteSpace: 'nowrap',
});

export const progress = style({ width: 96, flexShrink: 0 });
