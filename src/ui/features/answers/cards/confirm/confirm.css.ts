/*
 * Styles for the parameter table and the raw view of the confirm card, which must hold long
 * unbroken values without growing wider than the card.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const parameters = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 8,
  margin: '12px 16px 0',
});

/**
 * The minimum of 0 lets the value column become narrower than its content; a plain 1fr would let a
 * long path push it wider.
 */
export const parameter = style({
  display: 'grid',
  gridTemplateColumns: '88px minmax(0, 1fr)',
  gap: 12,
});

export const parameterName = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  overflowWrap: 'anywhere',
});

export const parameterValue = style({
  minWidth: 0,
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  overflowWrap: 'anywhere',
});

/**
 * The height is fixed because a frame doesn't grow with its document.
 */
export const frame = style({
  display: 'block',
  boxSizing: 'border-box',
  width: '100%',
  height: 200,
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Medium,
});

export const items = style({ margin: 0, paddingInlineStart: 18 });

/**
 * The doubled class outweighs the button's own single-class rules, whatever the order of the style
 * sheets.
 */
export const details = style({
  selectors: { '&&': { color: Color['Text Subtle'], fontWeight: Type.Weight.Base } },
});

export const raw = style({
  maxHeight: '50vh',
  margin: 0,
  padding: 12,
  overflow: 'auto',
  borderRadius: Radius.Medium,
  background: Color['Background Subtle'],
  fontFamily: Type.Family.Monospace,
  fontSize: Type.Size['Text XSmall'],
  whiteSpace: 'pre-wrap',
  overflowWrap: 'anywhere',
});
