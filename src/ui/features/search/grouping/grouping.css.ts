/*
 * Lays out the small rows below a result: an optional folder behind the title, the time at the
 * right edge, and a button whose arrow turns. Folder and time share the look in fact and differ in
 * how they give way when space is short.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type } = designTokens;

/** The texts of the row above begin here, and so do those that are filled when pointed at. */
export const similar = style({ margin: '0 0 4px', padding: '0 4px 0 48px' });

export const name = style({
  padding: '0 8px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
  lineHeight: '20px',
});

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  height: 28,
  padding: '0 8px',
  borderRadius: Radius.Small,
  cursor: 'pointer',
  ':hover': { background: Color['Opacity Surface'] },
  ':focus-visible': insetFocusRing,
});

export const title = style({ minWidth: 0 });

const fact = { color: Color['Text Subtle'], fontSize: Type.Size['Text Small'] };

/**
 * With a factor of 1000 against the title's default of 1, the folder gives up nearly all the
 * missing width first.
 */
export const folder = style({
  ...fact,
  flexShrink: 1000,
  minWidth: 0,
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

export const time = style({ ...fact, ...tabularFigures, flexShrink: 0, marginLeft: 'auto' });

export const more = style({ marginTop: 2 });

/**
 * Follows aria-expanded of the element around it, so the arrow needs no state of its own.
 */
export const sign = style({
  transition: 'rotate 150ms',
  selectors: { '[aria-expanded=true] &': { rotate: '180deg' } },
});
