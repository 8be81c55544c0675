/*
 * Fades and lifts pieces of text into place, one after another.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

const appear = keyframes({ from: { opacity: 0, transform: 'translateY(0.2em)' } });

/**
 * With a delay of 200ms, index 3 and a step of 30ms, a piece starts after 290ms; `both` keeps it
 * hidden until then.
 */
export const chunk = style({
  display: 'inline-block',
  animation: `${appear} var(--duration) ${designTokens.Motion.Easing.Enter} both`,
  animationDelay: 'calc(var(--delay) + var(--i) * var(--dragDelay))',
});

/** Keeps the letters of a word on one line. */
export const word = style({ display: 'inline-block', whiteSpace: 'nowrap' });

export const byLetter = style({ position: 'relative' });
