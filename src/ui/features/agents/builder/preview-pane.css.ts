/*
 * Lays out the preview's runs in one column, or compared ones side by side where two columns fit,
 * which takes 544px (260 + 24 + 260).
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const runs = style({
  display: 'grid',
  gridTemplateColumns: 'minmax(0, 1fr)',
  gap: 24,
  selectors: {
    '&[data-is-compared="true"]': {
      gridTemplateColumns: 'repeat(auto-fit, minmax(min(100%, 260px), 1fr))',
    },
  },
});

/**
 * Lets long content shrink with its column.
 */
export const run = style({ minWidth: 0 });

export const title = style({
  margin: '0 0 12px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});
