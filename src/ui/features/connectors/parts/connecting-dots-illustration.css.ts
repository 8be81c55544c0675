/*
 * Fades a dot in and out without end; the illustration gives each dot its own delay, which makes
 * the pulse travel.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const pulse = keyframes({
  '0%, 100%': { opacity: 0.2 },
  '50%': { opacity: 0.6 },
});

/**
 * The same opacity as at the start of the pulse, so a dot that still waits for its delay doesn't
 * jump when it begins.
 */
export const dot = style({
  opacity: 0.2,
  fill: designTokens.Color['Disabled On Base'],
  animation: `${pulse} 1.5s infinite`,
});
