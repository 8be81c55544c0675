/*
 * Styles a round pointer that fades in, presses and fades out once over the point given by two
 * custom properties.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const taps = keyframes({
  '0%': { opacity: 0, scale: '1.6' },
  '50%': { opacity: 1, scale: '0.9' },
  '100%': { opacity: 0, scale: '1.3' },
});

/**
 * Offset by 14, half its size, to centre it: a target x of 200 gives a left edge of 186.
 */
export const coachmark = style({
  position: 'fixed',
  zIndex: 3,
  // Without a chip it is out of sight.
  top: 'calc(var(--target-y, -100px) - 14px)',
  left: 'calc(var(--target-x, -100px) - 14px)',
  width: 28,
  height: 28,
  borderRadius: '50%',
  background: designTokens.Color['Primary Base'],
  opacity: 0,
  pointerEvents: 'none',
  '@media': {
    '(prefers-reduced-motion: no-preference)': { animation: `${taps} 800ms ease-in-out` },
  },
});
