/*
 * Styles a thin bar that clips what moves inside it: either a fill scaled to the value with a
 * light running over it, or two stretches that cross without a value. These endless animations are
 * more than decoration, because the component takes the end of a round as its moment to report
 * completion. Without them `onComplete` would not be called.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Motion } = designTokens;

/** Milliseconds that the bar takes to fade away. */
export const barExitTime = 200;

/** The two animations of a bar without a value: a long stretch and a short one behind it. */
export const indeterminateLong = keyframes({
  from: { left: '-35%', right: '100%' },
  '60%, to': { left: '100%', right: '-90%' },
});
/**
 * The width is what `left` and `right` leave over: 100 + 200 - 100 = 200 percent at the start, 100
 * - 107 + 8 = 1 percent at the end. Both ends lie outside the container, so the jump back isn't
 * seen.
 */
export const indeterminateShort = keyframes({
  from: { left: '-200%', right: '100%' },
  '60%, to': { left: '107%', right: '-8%' },
});

/** A light that runs along the fill, so that a bar that waits doesn't look stuck. */
const shine = keyframes({ from: { translate: '-100% 0' }, '70%, to': { translate: '100% 0' } });

/**
 * `enter` and `exit` share the transparent look, so the same transition fades the bar in and out.
 * The two variants add no style of their own.
 */
export const container = recipe({
  base: {
    position: 'relative',
    width: '100%',
    height: 4,
    overflow: 'hidden',
    borderRadius: designTokens.Radius.Circular,
    backgroundColor: Color['Opacity Surface - State 1'],
    transition: `opacity ${barExitTime}ms ${Motion.Easing.Balanced}`,
    selectors: { '&[data-stage="enter"], &[data-stage="exit"]': { opacity: 0 } },
  },
  variants: {
    isStatic: { true: {}, false: {} },
    isIndeterminate: { true: {}, false: {} },
  },
});

/**
 * Scaling starts from the left edge, so the bar grows to the right. The light inside is scaled
 * along with it and clipped at its end.
 */
export const bar = style({
  position: 'absolute',
  inset: 0,
  transformOrigin: 'left',
  overflow: 'hidden',
  backgroundColor: Color['Primary Base'],
  transition: `transform ${Motion.Duration.XFast} ${Motion.Easing.Balanced}`,
});

/**
 * The light crosses in the first 70 percent of a round, 1120 of 1600 milliseconds, and stays out
 * of sight for the rest.
 */
export const fill = style({
  position: 'absolute',
  inset: 0,
  background: 'linear-gradient(90deg, transparent, rgba(255, 255, 255, 0.4), transparent)',
  animation: `${shine} 1600ms ${Motion.Easing.Balanced} infinite`,
});

/**
 * The second stretch starts 900 milliseconds late, half a round of 1800, so that the two take
 * turns. Until then it has neither `left` nor `right` and, being empty, no width.
 */
export const stretches = style({
  position: 'absolute',
  inset: 0,
  '::before': {
    content: '""',
    position: 'absolute',
    top: 0,
    bottom: 0,
    backgroundColor: Color['Primary Base'],
    animation: `${indeterminateLong} 1800ms cubic-bezier(0.65, 0.8, 0.73, 0.4) infinite`,
  },
  '::after': {
    content: '""',
    position: 'absolute',
    top: 0,
    bottom: 0,
    backgroundColor: Color['Primary Base'],
    animation: `${indeterminateShort} 1800ms cubic-bezier(0.16, 0.84, 0.44, 1) 900ms infinite`,
  },
});
