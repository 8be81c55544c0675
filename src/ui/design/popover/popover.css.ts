/*
 * Styles the dialog in two layers: an outer element with the edge and shadow, and a surface in it
 * that has the background and clips or scrolls. The close button and the arrow are placed against
 * the outer element, so they neither scroll with the surface nor are cut off by it.
 */
import { createVar, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { edgeWithoutColors } from '../tokens/without-colors.ts';

const { Color, Radius, Spacing, Utilities } = designTokens;

/**
 * `paddingOf` sets these four on the outer element, and the surface inherits them.
 */
export const paddingTop = createVar();
export const paddingRight = createVar();
export const paddingBottom = createVar();
export const paddingLeft = createVar();

const padding = `${paddingTop} ${paddingRight} ${paddingBottom} ${paddingLeft}`;

/**
 * `isolate` gives it a stacking context of its own. Without it the arrow, with its `zIndex` of -1,
 * could slip behind the page and not just behind the surface.
 */
export const content = style({
  position: 'relative',
  isolation: 'isolate',
  width: 'max-content',
  maxWidth: 'calc(100vw - 16px)',
  ...edgeWithoutColors,
  color: Color['Text Base'],
  borderRadius: Radius.Large,
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
});

export const surface = recipe({
  base: {
    boxSizing: 'border-box',
    display: 'flex',
    flexDirection: 'column',
    padding,
    borderRadius: Radius.Large,
    backgroundColor: Color['Background Raised'],
  },
  variants: {
    isScrolling: {
      true: { overflowY: 'auto', overscrollBehavior: 'contain' },
      // The body scrolls by itself.
      false: { overflow: 'hidden' },
    },
  },
});

/**
 * Takes the height of its content but shrinks and scrolls once the surface reaches its greatest
 * height.
 */
export const body = style({
  flex: '0 1 auto',
  minHeight: 0,
  overflowY: 'auto',
  overscrollBehavior: 'contain',
});

export const closeButton = style({
  position: 'absolute',
  top: Spacing['8'],
  right: Spacing['8'],
});

/** Below the surface, so that only its corner looks out. */
export const arrow = style({
  position: 'absolute',
  zIndex: -1,
  width: 12,
  height: 12,
  rotate: '45deg',
  borderRadius: 2,
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
  backgroundColor: Color['Background Raised'],
});
