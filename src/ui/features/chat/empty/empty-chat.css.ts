/*
 * Styles the greeting above the field of an empty chat and the rows of starters below it. Colours
 * come from the design tokens, except in `sign`, where the colour is fixed.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/**
 * In a flex column, the automatic margin takes up the free space above and so pushes the greeting
 * down.
 */
export const greeting = style({ marginTop: 'auto' });

export const title = style({
  margin: 0,
  color: Color['Text Base'],
  fontFamily: Type.Family.Title,
  fontSize: Type.Size['Title Large'],
  fontWeight: Type.Weight.Strong,
  letterSpacing: '-0.015em',
  lineHeight: Type.Lineheight['Title Large'],
});

export const subtitle = style({
  margin: '4px 0 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
});

export const starters = style({ display: 'flex', flexDirection: 'column' });

export const heading = style({
  margin: '0 0 4px',
  padding: '0 17px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * Placeholders wear this class on a `div`, so the pointer and the hover ground are bound to
 * `button&`: a place without a text must not look clickable. The side padding equals that of
 * `heading`, which keeps their edges in line.
 */
export const starter = style({
  display: 'flex',
  alignItems: 'center',
  minHeight: 40,
  boxSizing: 'border-box',
  padding: '8px 17px',
  borderRadius: Radius.Large,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  textAlign: 'start',
  selectors: {
    'button&': { cursor: 'pointer' },
    'button&:hover': { background: Color['Opacity Surface'] },
    '&:focus-visible': insetFocusRing,
  },
});

/** The sign's ground is light in both modes. */
export const sign = style({
  display: 'flex',
  flexShrink: 0,
  marginInlineEnd: 12,
  padding: 6,
  borderRadius: Radius.Medium,
  color: '#1E1919',
});
