/*
 * Lays out the embedded header as one row of fixed height, and sizes the list of sessions that
 * opens from it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Type } = designTokens;

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 48,
  padding: '0 8px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
});

export const divider = style({
  flexShrink: 0,
  width: 1,
  height: 16,
  marginInlineEnd: 8,
  background: Color['Border Base'],
});

export const title = style({
  ...cutText,
  margin: '0 6px 0 0',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
});

/**
 * Empty, but it takes the free width and so pushes what follows to the end of the row.
 */
export const spring = style({ flex: 1 });

/**
 * On a window 320px wide this gives 288px.
 */
export const sessions = style({ width: 'min(360px, 90vw)' });

export const sessionsTitle = style({
  margin: '0 0 4px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
});
