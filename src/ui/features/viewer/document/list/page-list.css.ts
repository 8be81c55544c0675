import { style } from '@vanilla-extract/css';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

export const viewport = style({
  position: 'relative',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
  overflow: 'auto',
  // On a desk that shines through, the browser would paint all anew with each frame that is scrolled.
  willChange: 'scroll-position',
  // The list keeps the place itself, also when the scale changes.
  overflowAnchor: 'none',
  ':focus-visible': insetFocusRing,
});

export const list = style({ position: 'relative', marginInline: 'auto' });

/** Pages stand in the middle, whatever their width. */
export const place = style({
  position: 'absolute',
  insetInline: 0,
  display: 'flex',
  justifyContent: 'center',
});
