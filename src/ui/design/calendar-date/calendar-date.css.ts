/*
 * Styles the text on a calendar tile. A tile size sets one font size in pixels, and the weekday
 * follows it through em, so a further size needs just one number.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { tabularFigures } from '../tokens/fonts.ts';

const { Color, Type } = designTokens;

export const root = style({ position: 'relative', width: 'max-content', flexShrink: 0 });

/** Pixels; the weekday above the day. */
export const date = recipe({
  base: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    color: Color['Text Base'],
    ...tabularFigures,
    fontWeight: Type.Weight.Strong,
    lineHeight: 1,
    whiteSpace: 'nowrap',
  },
  variants: {
    size: {
      small: { fontSize: 10 },
      medium: { fontSize: 12 },
      large: { fontSize: 15 },
      xlarge: { fontSize: 18 },
      '2xlarge': { fontSize: 21 },
      '3xlarge': { fontSize: 24 },
    },
  },
});

/**
 * The margin counts from the weekday's own font size: at large, 15px gives a text of 9px and a
 * margin of 1.35px.
 */
export const weekday = style({ fontSize: '0.6em', marginBottom: '0.15em' });
