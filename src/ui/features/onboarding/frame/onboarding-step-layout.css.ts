/*
 * Styles the page of a step as a column of full height: a product line of fixed height, then a
 * part that takes the remaining room and scrolls.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const window = style({ height: '100%' });

export const page = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  height: '100%',
  background: Color['Background Base'],
  color: Color['Text Base'],
});

export const product = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 8,
  flexShrink: 0,
  height: 72,
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
});

/**
 * The zero minimum height lets this part become smaller than its content; without it the page
 * would grow and push the footer out of view.
 */
export const scroll = style({ display: 'flex', flex: 1, minHeight: 0, overflowY: 'auto' });

/** In the middle while there is room, else from the top. */
export const middle = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  boxSizing: 'border-box',
  width: '100%',
  margin: 'auto',
  padding: '8px 24px 24px',
});

export const picture = style({ display: 'flex', marginBottom: 20 });

/**
 * The title takes focus from script when a step opens, so it draws no outline.
 */
export const title = style({
  margin: 0,
  fontSize: 28,
  fontWeight: Type.Weight.Strong,
  letterSpacing: '-0.02em',
  lineHeight: '36px',
  textAlign: 'center',
  textWrap: 'balance',
  outline: 'none',
});

/**
 * Hidden, the subtitle still takes its room, so what is below doesn't jump when it appears.
 */
export const subtitle = style({
  maxWidth: 480,
  margin: '6px 0 28px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
  textAlign: 'center',
  textWrap: 'balance',
  selectors: { '&[data-is-hidden]': { visibility: 'hidden' } },
});
