import { style } from '@vanilla-extract/css';

/** Above everything, also where a page stands alone, and in nobody's way. */
export const place = style({
  position: 'fixed',
  zIndex: 1,
  top: 0,
  insetInline: 0,
  height: 2,
  overflow: 'hidden',
  pointerEvents: 'none',
});
