/*
 * Styles a square of 64 pixels with a stroke that fills up along its outline and two dots that
 * circle on top. Growing to the completed look and fading out are transitions of the outermost
 * element, and the component waits for the first of them to end.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Motion } = designTokens;

/** Milliseconds. */
export const interstitialExitTime = 1000;

/** Units of the view box: the perimeter of the outline. */
export const outlineLength = 800;

/**
 * A dot is a quarter of the square wide, so 75% puts it flush with the far edge.
 */
const around = keyframes({
  '0%, 100%': { left: 0, top: 0 },
  '25%': { left: '75%', top: 0 },
  '50%': { left: '75%', top: '75%' },
  '75%': { left: 0, top: '75%' },
});

export const interstitial = recipe({
  base: {
    position: 'relative',
    width: 64,
    height: 64,
    transition: `scale ${Motion.Duration.Fast} ${Motion.Easing.Balanced}, opacity ${interstitialExitTime}ms ${Motion.Easing.Exit}`,
    selectors: { '&[data-stage="exit"]': { opacity: 0 } },
  },
  variants: { complete: { true: { scale: '1.12' }, false: { scale: '1' } } },
});

export const inner = style({ position: 'absolute', inset: 0 });

export const track = style({ width: '100%', height: '100%', color: Color['Primary Base'] });

/**
 * One dash covers the entire outline, 4 × 200 units, and the offset pulls it back: at 60 percent
 * an offset of 320 leaves 480 units drawn.
 */
export const outline = style({
  strokeDasharray: outlineLength,
  transition: `stroke-dashoffset ${Motion.Duration.Fast} ${Motion.Easing.Balanced}`,
});

export const dot = style({
  position: 'absolute',
  width: '25%',
  height: '25%',
  borderRadius: designTokens.Radius.XSmall,
  backgroundColor: Color['Text Base'],
  animation: `${around} 2400ms ${Motion.Easing.Balanced} infinite`,
});

/** Half a round behind. */
export const secondDot = style({
  backgroundColor: Color['Text Subtle'],
  animationDelay: '-1200ms',
});
