/*
 * Styles the small print below the builder's prompt. Its link and its hint are buttons within
 * running text, so both bring their own focus ring, and the link takes over the font of the
 * sentence around it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

export const note = style({
  margin: 0,
  padding: '8px 8px 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  lineHeight: Type.Lineheight['Text XSmall'],
  textAlign: 'center',
  textWrap: 'balance',
});

export const link = style({
  borderRadius: Radius.Small,
  font: 'inherit',
  textDecoration: 'underline',
  textUnderlineOffset: 2,
  selectors: { '&:focus-visible': focusRing },
});

export const hint = style({
  verticalAlign: -2,
  borderRadius: Radius.Small,
  selectors: { '&:focus-visible': focusRing },
});
