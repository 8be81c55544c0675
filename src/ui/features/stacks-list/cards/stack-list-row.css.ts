/*
 * Sets out a stack's row in one line: tile, texts, actions, access. The actions react to the
 * element with the row role around them, which the list provides and not this stylesheet.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText, detailText } from '#ui/design/tokens/row-texts.ts';

const { Type } = designTokens;

/**
 * In pixels, as a number that a list can reckon positions with.
 */
export const rowHeight = 52;

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  height: rowHeight,
  padding: '0 8px',
  cursor: 'default',
});

/**
 * Takes the free width; without the zero minimum a long name would widen the row instead of being
 * cut.
 */
export const text = style({ display: 'grid', gap: 1, flex: 1, minWidth: 0 });

export const name = style({
  ...cutText,
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Label Medium'],
  fontWeight: Type.Weight.Strong,
});

export const meta = style({
  ...cutText,
  ...tabularFigures,
  ...detailText,
});

/**
 * Transparent but not removed, so they keep their width and can still take the keyboard's focus.
 */
export const actions = style({
  display: 'flex',
  gap: 2,
  opacity: 0,
  selectors: {
    '[role="row"]:is(:hover, :focus-within, :has([aria-expanded="true"])) &': { opacity: 1 },
  },
});

export const access = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'flex-end',
  minWidth: 96,
});
