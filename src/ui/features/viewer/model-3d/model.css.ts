/*
 * Styles a canvas that grows in its flex parent and leaves touch gestures to scripts instead of
 * scrolling.
 */
import { style } from '@vanilla-extract/css';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

export const canvas = style({
  display: 'block',
  flex: 1,
  minHeight: 0,
  cursor: 'grab',
  touchAction: 'none',
  outline: 'none',
  ':active': { cursor: 'grabbing' },
  ':focus-visible': insetFocusRing,
});
