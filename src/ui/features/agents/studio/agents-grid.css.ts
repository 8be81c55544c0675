/*
 * Styles the grid of agent cards, the titles of its sections, the boxes that hold the place while
 * loading, and the centred messages.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

/** Three columns, two in a narrow window, one in the narrowest. */
export const grid = style({
  display: 'grid',
  gridTemplateColumns: 'repeat(auto-fill, minmax(max(240px, 30%), 1fr))',
  gap: 16,
  marginBottom: 8,
});

/**
 * As high and as round as a card, so nothing jumps when the cards replace the boxes.
 */
export const placeholder = style({ height: 128, borderRadius: Radius.XLarge });

export const title = style({
  margin: 0,
  padding: '16px 0 10px',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: '18px',
});

/**
 * Serves the notice that there are no agents as well as the load error.
 */
export const message = style({
  margin: 0,
  padding: '48px 16px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  textAlign: 'center',
});
