/*
 * Lays out the list of suggested stacks: a grid of cards, each a row with a sign, two lines of
 * text that take the free width, and the buttons.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText, detailText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const list = style({
  display: 'grid',
  gap: 8,
  margin: '0 0 12px',
  padding: 0,
  listStyle: 'none',
});

export const card = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  minHeight: 56,
  padding: '0 8px 0 12px',
  borderRadius: Radius.Large,
  background: Color['Opacity Surface'],
});

export const sign = style({ display: 'inline-flex', color: Color['Text Subtle'] });
/**
 * Without `minWidth: 0` a long name would keep this item as wide as its text and push the buttons
 * out of the card.
 */
export const text = style({ display: 'grid', gap: 1, flex: 1, minWidth: 0 });
export const name = style({
  ...cutText,
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Label Medium'],
  fontWeight: Type.Weight.Strong,
});
export const detail = style({
  ...cutText,
  ...detailText,
});
