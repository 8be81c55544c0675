/*
 * Styles the page where an agent begins, its title and the centred column of offers below, with
 * colours and type from the design tokens.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const page = style({ display: 'flex', height: '100%' });

export const title = style({
  margin: 'auto 0 0',
  color: Color['Text Base'],
  fontFamily: Type.Family.Title,
  fontSize: Type.Size['Title Large'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Title Large'],
  textAlign: 'center',
});

export const offers = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 12,
});

/**
 * Without the browser's own paragraph margins, the gap of the column alone sets the distance to
 * the button below.
 */
export const hint = style({
  maxWidth: 560,
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textAlign: 'center',
  textWrap: 'balance',
});
