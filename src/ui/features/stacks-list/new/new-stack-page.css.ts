/*
 * Styles the form for a new stack as a narrow column with large type for the name and smaller type
 * for the description.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Type } = designTokens;

/** Name and sign stand where the page of the stack will have them. */
export const page = style({
  boxSizing: 'border-box',
  maxWidth: 760,
  padding: '104px 60px 40px',
  '@media': { '(width < 560px)': { padding: '32px 20px' } },
});

/**
 * Without inline padding the text lines up with the sign above it.
 */
export const name = style({
  marginTop: 12,
  paddingInline: 0,
  fontSize: Type.Size['Title Large'],
  lineHeight: Type.Lineheight['Title Large'],
  fontWeight: Type.Weight.Strong,
});

export const description = style({
  maxWidth: 620,
  paddingInline: 0,
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
});

export const actions = style({ marginTop: 16 });
