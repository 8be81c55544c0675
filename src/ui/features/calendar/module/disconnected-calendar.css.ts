/*
 * Styles the card that stands in for a calendar when none is connected, together with the parts of
 * its drawing.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { interfaceFonts } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The outline is an inset shadow, so it takes no room and the padding stays at 16.
 */
export const card = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 8,
  padding: 16,
  borderRadius: Radius.XLarge,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  textAlign: 'center',
});

export const text = style({
  margin: '4px 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '18px',
  textWrap: 'balance',
});

/**
 * The mask keeps the top 45% opaque, then fades to a quarter of the opacity at the bottom edge.
 */
export const picture = style({
  width: '100%',
  maxWidth: 280,
  fontFamily: interfaceFonts,
  maskImage: 'linear-gradient(to bottom, #000 45%, rgba(0, 0, 0, 0.25))',
});

/**
 * Here and below, fill is what colours SVG text and shapes; color alone wouldn't.
 */
export const name = style({ fill: Color['Text Base'], fontSize: 20, fontWeight: 600 });
export const detail = style({ fill: Color['Text Subtle'], fontSize: 18 });
export const highlighted = style({ fill: Color['Opacity Surface'] });
export const accent = style({ fill: Color['Selection Base'] });
export const bar = style({ fill: Color['Border Base'] });
