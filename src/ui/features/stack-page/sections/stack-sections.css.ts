/*
 * Styles a section 24px below what comes before it, with a head of fixed height for its title and
 * count.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Type } = designTokens;

export const section = style({ marginTop: 24 });

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  height: 28,
  marginBottom: 8,
});

export const title = style({
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Title Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Title Small'],
});

/**
 * The colour and text sizes follow the spread, so they win over `tabularFigures` where both set
 * the same property.
 */
export const count = style({
  ...tabularFigures,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  lineHeight: Type.Lineheight['Label Small'],
});
