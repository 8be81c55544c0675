/*
 * Styles shared by the loader that keeps writing lines and the one that stands for search results.
 * The bars are built on one base shape, and the motions are classes of their own, so a component
 * can add or drop them without touching the shape. Two keyframe names are exported because the
 * writing loader compares them with the names of finished animations to choose its next step.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Motion, Radius, Spacing, Utilities } = designTokens;

const lineHeight = 12;

/** Pixels from one line to the next. */
const lineStep = lineHeight + 20;

export const extend = keyframes({ from: { width: 0 }, to: { width: '100%' } });

/**
 * One step is 32 pixels: 12 for the line and 20 for the gap below it. If the gap in the writing
 * loader changes, the step has to change too, or the lines jump when the first one is removed.
 */
const shiftUp = keyframes({ to: { transform: `translateY(-${lineStep}px)` } });

export const shiftUpAndFadeOut = keyframes({
  to: { transform: `translateY(-${lineStep}px)`, opacity: 0 },
});

export const card = style({
  boxSizing: 'border-box',
  width: '100%',
  overflow: 'hidden',
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Large,
  boxShadow: Utilities.Boxshadow.Raised,
});

const shape = style({
  height: lineHeight,
  borderRadius: Radius.XSmall,
  backgroundColor: Color['Opacity Surface - State 1'],
});

export const title = style([shape, { width: '45%', height: 20 }]);

export const line = style([shape, { width: '100%' }]);

export const extending = style({
  animation: `${extend} 900ms ${Motion.Easing.Balanced} both`,
});

/**
 * Both upward motions share this, so the leaving line and those below it move as one.
 */
const moving = `400ms ${Motion.Easing.Balanced} both`;

export const shifting = style({ animation: `${shiftUp} ${moving}` });

export const leaving = style({ animation: `${shiftUpAndFadeOut} ${moving}` });

export const searchBar = style([shape, { width: '100%', height: 40, borderRadius: Radius.Medium }]);

export const resultIcon = style([shape, { flexShrink: 0, width: 32, height: 32 }]);

export const result = style({ display: 'flex', alignItems: 'center', gap: Spacing['8'] });

export const resultLines = style({ flex: '1 1 0', minWidth: 0 });

export const shorterLine = style([shape, { width: '75%' }]);

const pulse = keyframes({ '50%': { opacity: 0.4 } });

export const pulsing = style({
  animation: `${pulse} 1600ms ${Motion.Easing.Balanced} infinite`,
});
