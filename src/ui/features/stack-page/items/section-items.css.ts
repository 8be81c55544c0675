import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cardGap, pictureHeight } from './stack-item-grid-card.css.ts';

const { Color } = designTokens;

export const height = createVar();
export const top = createVar();

/** Rows reach over the edge of the text, so that hovering never moves a text. */
export const list = style({ position: 'relative', height, margin: '0 -8px' });

export const grid = style({ position: 'relative', height });

export const cards = style({
  position: 'absolute',
  insetInline: 0,
  top,
  display: 'flex',
  gap: cardGap,
});

export const left = createVar();

/** Where what is dragged would go. */
export const dropLine = style({
  position: 'absolute',
  zIndex: 2,
  top,
  borderRadius: 1,
  backgroundColor: Color['Selection Base'],
  pointerEvents: 'none',
  selectors: {
    '&[data-is-upright="false"]': { insetInline: 0, height: 2, marginTop: -1 },
    '&[data-is-upright="true"]': { left, width: 2, height: pictureHeight, marginLeft: -1 },
  },
});
