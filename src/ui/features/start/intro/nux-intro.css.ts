/*
 * Styles the introduction as a column of picture, title, text and footer, where data-is-current
 * colors the dot of the scene that is playing.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const body = style({ display: 'flex', flexDirection: 'column', gap: 8, padding: 24 });

/**
 * Clipping is what gives the picture inside the rounded corners.
 */
export const scene = style({ marginBottom: 12, overflow: 'hidden', borderRadius: Radius.XLarge });

/** For two lines, so that the button stays where it is. */
export const text = style({
  minHeight: 40,
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
});

/**
 * Keeps the dots at one end and the button at the other.
 */
export const footer = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  marginTop: 8,
});

export const dots = style({ display: 'flex', gap: 6 });

export const dot = style({
  width: 6,
  height: 6,
  borderRadius: Radius.Circular,
  background: Color['Border Base'],
  selectors: { '&[data-is-current="true"]': { background: Color['Primary Base'] } },
});
