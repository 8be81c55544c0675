/*
 * Styles the bar with the stack's identity at its start and the actions at its end, where the
 * identity gives way first when room is short.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Type } = designTokens;

export const bar = style({
  containerType: 'inline-size',
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 56,
  padding: '0 20px',
  borderBottom: '1px solid transparent',
  selectors: { '&[data-is-scrolled]': { borderColor: Color['Border Subtle'] } },
});

/**
 * Without `minWidth: 0` a long name would keep this item from shrinking below its content.
 */
export const identity = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  minWidth: 0,
  overflow: 'hidden',
  marginInlineEnd: 8,
});

export const name = style({
  ...cutText,
  color: Color['Text Base'],
  fontSize: Type.Size['Title Small'],
  fontWeight: Type.Weight.Strong,
});

/**
 * The auto margin keeps the buttons at the end even when no identity stands before them.
 */
export const actions = style({
  display: 'flex',
  alignItems: 'center',
  flexShrink: 0,
  gap: 4,
  marginInlineStart: 'auto',
});

/** Beside a file there is no room for it. */
export const ask = style({
  '@container': { '(max-width: 400px)': { display: 'none' } },
});

/** Where there is no room the sign tells enough. */
export const askText = style({
  '@container': { '(max-width: 560px)': { display: 'none' } },
});

/**
 * Positioned, so that the dot's offsets count from the icon.
 */
export const sign = style({ position: 'relative', display: 'inline-flex' });

/** The dot says that something is new. */
export const dot = style({
  position: 'absolute',
  top: -2,
  insetInlineEnd: -2,
  width: 8,
  height: 8,
  borderRadius: '50%',
  background: Color['Selection Base'],
  boxShadow: `0 0 0 2px ${Color['Background Base']}`,
});
