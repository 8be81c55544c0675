/*
 * Styles for the chat pane, its head and the notice about a slow answer.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

/**
 * As a flex item this would otherwise refuse to become narrower than its content; minWidth 0 lets
 * it shrink.
 */
export const frame = style({ position: 'relative', display: 'flex', height: '100%', minWidth: 0 });

/** Where the draft lies over it: nobody types where they can't see it. */
export const pane = style({
  selectors: { '[data-draft="over"] > &': { visibility: 'hidden' } },
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 48,
  padding: '0 12px 0 24px',
  fontSize: Type.Size['Text Medium'],
});

/**
 * minWidth 0 and the hidden overflow let a long title shrink and end in an ellipsis instead of
 * pushing the buttons out of the head.
 */
export const title = style({
  flex: 1,
  minWidth: 0,
  overflow: 'hidden',
  margin: 0,
  color: Color['Text Base'],
  fontSize: 'inherit',
  fontWeight: Type.Weight.Strong,
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

/**
 * The doubled && raises the specificity, so this wins over the input's own single-class styles
 * whatever the order of the style sheets.
 */
export const rename = style({ selectors: { '&&': { flex: 1, marginInlineStart: -9 } } });

export const titleButton = style({ selectors: { '&&': { color: Color['Text Subtle'] } } });

export const slowAnswer = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 12,
});
