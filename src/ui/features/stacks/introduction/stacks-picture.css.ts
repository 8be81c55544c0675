/*
 * Lays out the drawing of overlapping sheets in a box of fixed size that clips what sticks out.
 * Each sheet takes its tilt, place and cover colour from variables that must be set on the
 * element.
 */
import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Utilities } = designTokens;

/**
 * These need their units, as they go into `rotate` and `calc()` unchanged: an offset of -64px
 * starts a sheet at 221.5 - 110 - 64 = 47.5 pixels.
 */
export const angle = createVar();
export const offset = createVar();
export const color = createVar();

const line = Color['Opacity Surface - State 2'];

export const picture = style({
  position: 'relative',
  width: 443,
  height: 346,
  overflow: 'hidden',
  borderRadius: Radius.XLarge,
  background: Color['Background Subtle'],
});

/** A stack, with a cover in its colour. */
export const sheet = style({
  position: 'absolute',
  insetInlineStart: `calc(50% - 110px + ${offset})`,
  top: 36,
  boxSizing: 'border-box',
  display: 'flex',
  flexDirection: 'column',
  gap: 16,
  width: 220,
  height: 274,
  padding: '42px 20px 0',
  borderRadius: Radius.XLarge,
  rotate: angle,
  background: `linear-gradient(${color}, ${color}) 0 0 / 100% 60px no-repeat, ${Color['Background Raised']}`,
  boxShadow: `0 0 0 1px ${line}, ${Utilities.Boxshadow.Raised}`,
});

/**
 * Begins at 42 pixels and ends at 78, so it straddles the cover's lower edge at 60.
 */
export const sign = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 36,
  height: 36,
  marginBottom: 4,
  borderRadius: Radius.Medium,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${line}`,
  fontSize: 20,
});

export const link = style({ display: 'flex', alignItems: 'center', gap: 10 });
export const name = style({ height: 8, borderRadius: 4, background: line });
