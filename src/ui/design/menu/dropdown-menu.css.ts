import { style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Spacing } = designTokens;

export const row = style({ marginBlock: Spacing['2'] });

export const selectedRow = style({
  // The row keeps its colour while the pointer or the keyboard is on it.
  selectors: { '&&': { backgroundColor: Color['Opacity Surface - State 1'] } },
});
