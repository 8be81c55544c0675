/*
 * Styles for a text whose characters fade in and rise one by one.
 */
import { createVar, keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const duration = createVar();

const appear = keyframes({ from: { opacity: 0, translate: '0 4px' } });

export const plain = style({ whiteSpace: 'pre-wrap' });

export const word = style({ display: 'inline-block' });

/**
 * "backwards" keeps a character transparent during its animation delay; otherwise it would show,
 * vanish and appear again.
 */
export const character = style({
  display: 'inline-block',
  animation: `${appear} ${duration} ${designTokens.Motion.Easing.Balanced} backwards`,
});
