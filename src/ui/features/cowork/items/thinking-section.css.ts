/*
 * Lays out a section that opens and closes: a column, a one-line head and an arrow that turns with
 * it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type } = designTokens;

export const section = style({ display: 'flex', flexDirection: 'column', gap: 6, minWidth: 0 });

/**
 * Worn by a button or by a plain div; `button&` keeps the hover colour to the former.
 */
export const head = style({
  ...tabularFigures,
  display: 'inline-flex',
  alignItems: 'center',
  alignSelf: 'flex-start',
  gap: 6,
  maxWidth: '100%',
  minHeight: 20,
  borderRadius: Radius.XSmall,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textAlign: 'start',
  selectors: { 'button&:hover': { color: Color['Text Base'] } },
});

/**
 * Turns only as a direct child of the element with aria-expanded.
 */
export const chevron = style({
  flexShrink: 0,
  selectors: { '[aria-expanded="true"] > &': { rotate: '90deg' } },
  '@media': { '(prefers-reduced-motion: no-preference)': { transition: 'rotate 120ms' } },
});
