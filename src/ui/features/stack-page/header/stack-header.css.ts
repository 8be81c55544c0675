import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const band = createVar();

export const cover = style({
  position: 'relative',
  height: 108,
  overflow: 'hidden',
  borderRadius: Radius.XLarge,
  background: band,
});

export const coverImage = style({
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  objectFit: 'cover',
});

/** It reaches over the cover by half, cut out in the colour of the page. */
export const sign = style({
  position: 'relative',
  display: 'inline-flex',
  margin: '-36px 0 0 -4px',
  padding: 4,
  borderRadius: 20,
  background: Color['Background Base'],
});

export const title = style({
  margin: '6px 0 0',
  color: Color['Text Base'],
  fontSize: Type.Size['Title Large'],
  fontWeight: Type.Weight.Strong,
  letterSpacing: '-0.012em',
  lineHeight: Type.Lineheight['Title Large'],
  textWrap: 'balance',
});

export const description = style({
  maxWidth: 620,
  margin: '2px 0 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  textWrap: 'pretty',
});
