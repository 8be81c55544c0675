/*
 * Styles an icon in three sizes and the badge over its lower right corner. The icon is the
 * positioned box from which the badge's negative offsets count, so the badge sticks out without
 * taking room in the line.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

export const icon = recipe({
  base: {
    position: 'relative',
    display: 'inline-flex',
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
    verticalAlign: 'middle',
  },
  variants: {
    size: {
      16: { width: 16, height: 16 },
      24: { width: 24, height: 24 },
      32: { width: 32, height: 32 },
    },
  },
});

/** Lies over the corner, on a piece of the page. */
export const badge = recipe({
  base: {
    position: 'absolute',
    display: 'flex',
    boxSizing: 'border-box',
    padding: 1,
    borderRadius: Radius.XSmall,
    backgroundColor: Color['Background Raised'],
  },
  variants: {
    size: {
      16: { right: -4, bottom: -3, width: 10, height: 10 },
      24: { right: -5, bottom: -4, width: 13, height: 13 },
      32: { right: -5, bottom: -4, width: 17, height: 17, padding: 1.5 },
    },
  },
});

/**
 * Fills the icon as well as the badge, so one rule scales both contents. In the largest badge, 17
 * wide with 1.5 of padding on each side, 14 pixels remain.
 */
export const picture = style({ display: 'flex', width: '100%', height: '100%' });

// Whatever size a logo has by itself.
globalStyle(`${picture} > :is(svg, img)`, { width: '100%', height: '100%', objectFit: 'contain' });
