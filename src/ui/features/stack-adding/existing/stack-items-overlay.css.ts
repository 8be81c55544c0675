/*
 * Styles the popover that lists a stack's links: a list that scrolls beyond 320 pixels, with the
 * count in a line of its own outside the scrolled part.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const links = style({
  maxHeight: 320,
  margin: 0,
  padding: 8,
  overflowY: 'auto',
  listStyle: 'none',
});
export const link = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  width: '100%',
  padding: 8,
  borderRadius: Radius.Medium,
  textAlign: 'start',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&:focus-visible': insetFocusRing,
  },
});
/**
 * A flex child is at least as wide as its content by default; minWidth 0 lets a long name shrink
 * and be cut.
 */
export const texts = style({ display: 'grid', minWidth: 0 });
export const name = style({
  ...cutText,
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});
export const host = style({
  ...cutText,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
});
export const count = style({
  margin: 0,
  padding: '8px 16px 12px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
});
