/*
 * Styles a small badge, the box of changes that goes with it and a row of buttons. Colours, radius
 * and most text settings come from the design tokens, while spacing and heights are fixed here in
 * pixels.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/** There before the badge is: it tells whether the document is on screen. */
export const place = style({
  display: 'inline-flex',
  flexShrink: 0,
  alignItems: 'center',
  minWidth: 1,
  minHeight: 16,
});

export const badge = style({
  padding: '0 6px',
  borderRadius: Radius.Small,
  background: Color['Opacity Surface - State 1'],
  color: Color['Text Subtle'],
  fontSize: 11,
  lineHeight: '18px',
  fontWeight: Type.Weight.Strong,
  selectors: {
    '&:hover, &[aria-expanded="true"]': {
      background: Color['Opacity Surface - State 2'],
      color: Color['Text Base'],
    },
    '&:focus-visible': focusRing,
  },
});

/**
 * Grows with its content between 40 and 240 pixels.
 */
export const changes = style({
  minHeight: 40,
  maxHeight: 240,
  margin: '8px 0 12px',
  fontSize: Type.Size['Text Small'],
});

export const buttons = style({ display: 'flex', alignItems: 'center', gap: 4 });
/**
 * Takes the width left over in a flex row, which pushes whatever follows it to the far end.
 */
export const spring = style({ flex: 1 });
