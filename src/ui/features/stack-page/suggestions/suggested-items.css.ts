/*
 * Styles the suggestions as small bordered boxes of one line that wrap into further rows, where a
 * long name is cut and the icons keep their size.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Motion, Radius, Type } = designTokens;

export const part = style({ marginTop: 8 });

export const title = style({
  margin: '0 0 10px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Small'],
});

export const list = style({
  display: 'flex',
  flexWrap: 'wrap',
  gap: 8,
  margin: 0,
  padding: 0,
  listStyle: 'none',
});

/**
 * A flex item doesn't get narrower than its content by default. With 0 it can, and a long name is
 * cut instead of widening the row.
 */
export const entry = style({ minWidth: 0 });

/**
 * With `border-box`, padding and border count within the height of 32 and the maximum width.
 */
export const item = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  boxSizing: 'border-box',
  // Beside a file there is less room.
  maxWidth: 'min(280px, 100%)',
  height: 32,
  padding: '0 10px',
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Medium,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  transition: `background ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  ':hover': { background: Color['Opacity Surface'], color: Color['Text Base'] },
});

export const name = style({
  ...cutText,
});

// Only the name gives way.
globalStyle(`${item} > :not(${name})`, { flexShrink: 0 });
