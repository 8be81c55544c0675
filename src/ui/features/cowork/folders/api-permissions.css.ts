/*
 * Styles the rows of the permissions dialog, its waiting state and its error messages.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

/** As high as the four groups that everybody has. */
export const waiting = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  minHeight: 256,
});

export const row = style({ display: 'flex', alignItems: 'center', gap: 24, padding: '10px 0' });

/**
 * Takes the width that the switch leaves. Without `minWidth: 0` a long unbroken word could push
 * the switch out of the row.
 */
export const text = style({ flex: 1, minWidth: 0 });

/**
 * A span in the markup, so it needs `block` to stand above the description.
 */
export const label = style({
  display: 'block',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
});

export const description = style({
  display: 'block',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const failure = style({
  margin: '8px 0',
  color: Color['Alert Base'],
  fontSize: Type.Size['Text Small'],
});
