/*
 * Styles for facts set side by side on one line that hides what overflows, and for the same facts
 * wrapped in full. Facts don't shrink, so a crowded line loses its end instead of squeezing each
 * fact; with data-is-cut-off=true its last 32 pixels fade out.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const line = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  minWidth: 0,
  overflow: 'hidden',
  color: Color['Text Subtle'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Label Small'],
  whiteSpace: 'nowrap',
  selectors: {
    '&[data-is-cut-off=true]': {
      maskImage: 'linear-gradient(to left, transparent, black 32px)',
    },
  },
});

/** In a tooltip there is room for everything. */
export const wholeLine = style({ display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: 6 });

/**
 * The dot belongs to the fact behind it, so a lone fact has none.
 */
export const fact = style({
  display: 'inline-flex',
  alignItems: 'center',
  flexShrink: 0,
  gap: 6,
  selectors: {
    '&:not(:first-child)::before': { content: '·', opacity: 0.6 },
  },
});

export const highlighted = style({ color: Color['Text Base'] });

export const glyph = style({ flexShrink: 0 });

export const link = style({
  ':hover': { color: Color['Text Base'], textDecoration: 'underline' },
});
