/*
 * Styles shared by the feedback form, its small print and the disclaimer dialog, with colours and
 * most text sizes taken from the design tokens.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const hint = style({
  margin: '2px 0 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textWrap: 'pretty',
});

/**
 * Builds on the hint, so colour and wrapping follow it; only the distance, size and line height
 * are its own.
 */
export const smallPrint = style([hint, { marginTop: 10, fontSize: 11, lineHeight: '16px' }]);

/** What the feedback is about. */
export const about = style({
  display: 'flex',
  gap: 10,
  marginTop: 14,
  padding: '10px 12px',
  borderRadius: Radius.Medium,
  background: Color['Opacity Surface'],
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * Keeps the icon at its full size when a long quote presses on it.
 */
export const aboutSign = style({ flexShrink: 0 });

/**
 * The quote is cut to one line with an ellipsis. Hiding the overflow also lets this flex item
 * become narrower than its text.
 */
export const aboutText = style({
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

/**
 * Takes away the browser's frame and spacing of a fieldset, and its minimum width, which would
 * otherwise keep it as wide as its content.
 */
export const group = style({ minWidth: 0, margin: 0, padding: 0, border: 0 });

export const label = style({
  display: 'flex',
  alignItems: 'baseline',
  gap: 6,
  padding: '16px 0 8px',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Label Small'],
});

export const required = style({ color: Color['Text Subtle'], fontWeight: Type.Weight.Base });

export const chips = style({ display: 'flex', flexWrap: 'wrap', gap: 8 });

export const points = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 12,
  margin: 0,
  paddingInlineStart: 18,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
});
