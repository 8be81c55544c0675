/*
 * Stacks captions and wrapping rows of chips.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const groups = style({ display: 'flex', flexDirection: 'column', gap: 8 });

/**
 * The margin adds to the column's gap: 14 pixels above, 8 below.
 */
export const caption = style({
  marginTop: 6,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});

export const chips = style({ display: 'flex', flexWrap: 'wrap', gap: 8 });
