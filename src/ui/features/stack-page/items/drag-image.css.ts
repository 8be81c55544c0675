/*
 * Styles the small card that follows the pointer during a drag: a name, and beside it a badge with
 * the number of items.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

/** Drawn where nobody sees it: the browser takes a picture of it. */
export const image = style({
  position: 'fixed',
  top: -200,
  left: -1000,
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  boxSizing: 'border-box',
  maxWidth: 260,
  height: 36,
  padding: '0 12px',
  border: `1px solid ${Color['Border Base']}`,
  borderRadius: Radius.Medium,
  background: Color['Background Raised'],
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

export const name = style({
  ...cutText,
});

/**
 * Never shrinks, so in a card of at most 260 pixels a long name gives way and not the number. The
 * least width equals the line height, 20 pixels, which makes a single digit's badge round.
 */
export const count = style({
  ...tabularFigures,
  flexShrink: 0,
  minWidth: 20,
  boxSizing: 'border-box',
  padding: '0 6px',
  borderRadius: Radius.Circular,
  background: Color['Selection Base'],
  color: Color['Selection On Base'],
  lineHeight: '20px',
  textAlign: 'center',
});
