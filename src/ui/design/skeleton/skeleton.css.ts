/*
 * Recipes for the skeleton shapes: a base with a band of light running over it, and fixed sizes
 * for text and avatars. The light is a background image of 330 by 200 pixels that is not repeated,
 * so the parts of a larger shape beyond it would stay unlit.
 */
import { keyframes } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Motion, Type } = designTokens;

/**
 * The image starts one full width to the left and ends one full width to the right. On shapes up
 * to 330 pixels wide it is out of view at both ends, which hides the restart of the loop.
 */
const shine = keyframes({
  from: { backgroundPosition: '-330px 0' },
  to: { backgroundPosition: '330px 0' },
});

export const skeleton = recipe({
  base: {
    boxSizing: 'border-box',
    display: 'block',
    width: '100%',
    backgroundColor: Color['Opacity Surface'],
    backgroundRepeat: 'no-repeat',
    backgroundSize: '330px 200px',
    backgroundPosition: '-330px 0',
  },
  variants: {
    mode: {
      bright: {
        backgroundImage:
          'linear-gradient(90deg, transparent, rgba(255, 255, 255, 0.5) 51.04%, rgba(255, 255, 255, 0.1))',
      },
      dark: {
        backgroundImage:
          'linear-gradient(90deg, transparent, rgba(255, 255, 255, 0.1) 51.04%, transparent)',
      },
    },
    shouldAnimate: {
      true: { animation: `${shine} ${Motion.Duration.Extended} linear infinite` },
      false: {},
    },
  },
});

export const text = recipe({
  base: { marginBlock: 8 },
  variants: {
    size: {
      xsmall: { height: Type.Size['Text XSmall'] },
      small: { height: Type.Size['Text Small'] },
      medium: { height: Type.Size['Text Medium'] },
      large: { height: Type.Size['Text Large'] },
    },
  },
});

/**
 * Has to stay below `skeleton`: both set a width with a single class, and the later rule wins over
 * the 100% of the base.
 */
export const avatar = recipe({
  base: { flexShrink: 0 },
  variants: {
    size: {
      xsmall: { width: 16, height: 16 },
      small: { width: 24, height: 24 },
      medium: { width: 32, height: 32 },
      large: { width: 40, height: 40 },
    },
  },
});
