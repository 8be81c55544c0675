/*
 * Styles of the floating card and of what stands in it, where picture and surface are composed
 * from one shared box.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { dimmedInDark } from '#ui/design/tokens/surfaces.ts';

const { Color, Radius, Utilities } = designTokens;

/**
 * As a flex item it could not get narrower than its content without the zero minimum, and long
 * text would push outwards.
 */
export const value = style({ display: 'inline-flex', alignItems: 'center', gap: 6, minWidth: 0 });

/** Both have the height of a picture, so that nothing moves when one comes. */
const visual = style({
  boxSizing: 'border-box',
  width: '100%',
  height: 148,
  borderRadius: Radius.Medium,
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
});

export const surface = style([
  visual,
  {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    background: Color['Opacity Surface'],
  },
]);

export const picture = style([
  visual,
  { ...dimmedInDark, objectFit: 'cover', objectPosition: 'top' },
]);

export const typed = style({ margin: '0 16px', overflowWrap: 'anywhere' });

/**
 * Positioned so that the key, which is absolute, hangs on this box and not on the card.
 */
export const keyAndList = style({ position: 'relative', width: 180 });

export const smallList = style({ display: 'block', zoom: 0.72 });

/** On the corner of the list. */
export const key = style({
  position: 'absolute',
  right: -12,
  bottom: -10,
  borderRadius: Radius.Medium,
  background: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Raised,
});

/**
 * Fixed, because its place is computed in window coordinates. It lets the pointer through to
 * whatever lies below.
 */
export const card = style({
  position: 'fixed',
  width: 300,
  maxHeight: 400,
  overflow: 'hidden',
  borderRadius: Radius.Large,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
  pointerEvents: 'none',
});
