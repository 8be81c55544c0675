import { keyframes, style } from '@vanilla-extract/css';

const appear = keyframes({ from: { opacity: 0 } });

/** Above everything, also where a page stands alone, and in nobody's way. */
export const sign = style({
  position: 'fixed',
  zIndex: 1,
  top: 0,
  insetInline: 0,
  width: 'auto',
  height: 2,
  pointerEvents: 'none',
  // What comes sooner needs no sign, which would only flash up. By a style, since the window may be too busy
  // with the page to run any code.
  animation: `${appear} 150ms 200ms backwards`,
});
