/*
 * Lays out a banner as a row: first a picture that keeps its size and goes on narrow screens, then
 * a column of texts and buttons that may shrink.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

export const banner = style({
  display: 'flex',
  alignItems: 'center',
  gap: 20,
  marginTop: 16,
  padding: 20,
  borderRadius: Radius.XLarge,
  background: Color['Background Subtle'],
});

export const asset = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  flexShrink: 0,
  '@media': { '(width < 640px)': { display: 'none' } },
});

/**
 * Without the zero minimum a long word would keep this column as wide as itself.
 */
export const texts = style({ display: 'flex', flexDirection: 'column', gap: 4, minWidth: 0 });

export const actions = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 8,
  marginTop: 12,
});

export const done = style({ color: Color['Success Base'] });
