/*
 * Styles the tile of a stack's sign in six sizes, with a variant for use over a picture. The
 * component sets the two colour variables inline, because the colour is chosen by number at run
 * time, when these styles are already fixed.
 */
import { createVar, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color } = designTokens;

export const background = createVar();
export const ink = createVar();

/**
 * The variants come after the base, so `isOnPicture` replaces the variable colours with fixed
 * ones.
 */
export const sign = recipe({
  base: {
    display: 'inline-flex',
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
    overflow: 'hidden',
    backgroundColor: background,
    color: ink,
    fontFamily: '"Apple Color Emoji", "Segoe UI Emoji", "Noto Color Emoji", sans-serif',
    lineHeight: 1,
    userSelect: 'none',
  },
  variants: {
    size: {
      20: size(20, 5, 12),
      24: size(24, 6, 14),
      32: size(32, 8, 18),
      40: size(40, 10, 22),
      56: size(56, 14, 32),
      64: size(64, 16, 36),
    },
    // The sign can be read on every cover.
    isOnPicture: {
      true: {
        backgroundColor: Color['Background Raised'],
        color: Color['Text Base'],
        boxShadow: '0 1px 3px rgb(20 16 10 / 0.16)',
      },
      false: {},
    },
  },
});

/**
 * A function declaration, because the recipe above calls it before this line is reached. The
 * radius passed is a quarter of the edge, as 8 for 32.
 */
function size(edge: number, borderRadius: number, fontSize: number) {
  return { width: edge, height: edge, borderRadius, fontSize };
}

export const image = style({ width: '100%', height: '100%', objectFit: 'cover' });
