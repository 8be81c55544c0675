/*
 * Styles the layers of a dialog: an overlay over the whole window, the box on it, and the parts
 * stacked inside the box. The box is a column that can't grow beyond the overlay, so header and
 * footer keep their height while the body or free content shrinks and scrolls. All parts share one
 * side padding, which full-width content takes back.
 */
import { createVar, globalStyle, keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { edgeWithoutColors } from '../tokens/without-colors.ts';
import { openBodyClass } from './open-modals.ts';

const { Color, Motion, Radius, Spacing, Utilities } = designTokens;

// Keeps the page behind from scrolling for as long as the body element has this class.
globalStyle(`.${openBodyClass}`, { overflow: 'hidden' });

/**
 * Only the start is given, here and in `rise`. The browser animates towards whatever style the
 * element has by itself.
 */
const appear = keyframes({ from: { opacity: 0 } });
const rise = keyframes({ from: { opacity: 0, transform: 'translateY(8px) scale(0.99)' } });

/**
 * Has no value here: it must be set on the box or above it. `maxWidth` still keeps the box within
 * the overlay.
 */
export const width = createVar();

/**
 * `fullScreen` must stay the last variant: its padding of 0 and its stretching have to win over
 * the `12vh` and the alignment set by `isCentered`.
 */
export const overlay = recipe({
  base: {
    position: 'fixed',
    inset: 0,
    boxSizing: 'border-box',
    padding: Spacing['24'],
    overflow: 'auto',
    backgroundColor: Color['Utility Overlay'],
    animation: `${appear} ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  },
  variants: {
    positioning: {
      flex: { display: 'flex', justifyContent: 'center' },
      // The box can take parts of the overlay, by classes of its caller.
      grid: { display: 'grid', justifyItems: 'center' },
    },
    isCentered: {
      true: { alignItems: 'center' },
      false: { alignItems: 'start', paddingTop: '12vh' },
    },
    fullScreen: { true: { padding: 0, alignItems: 'stretch' }, false: {} },
  },
});

export const dialog = recipe({
  base: {
    position: 'relative',
    boxSizing: 'border-box',
    display: 'flex',
    flexDirection: 'column',
    width,
    maxWidth: '100%',
    maxHeight: '100%',
    // Where its parts don't scroll by themselves.
    overflow: 'auto',
    ...edgeWithoutColors,
    backgroundColor: Color['Background Raised'],
    color: Color['Text Base'],
    borderRadius: Radius.XLarge,
    boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Floating}`,
    animation: `${rise} ${Motion.Duration.XFast} ${Motion.Easing.Enter}`,
  },
  variants: {
    fullScreen: {
      true: { width: '100%', borderRadius: 0, boxShadow: 'none' },
      false: {},
    },
  },
});

/**
 * Placed against the box, which is `position: relative`, and raised above the parts that follow
 * it.
 */
export const closeButton = style({
  position: 'absolute',
  zIndex: 1,
  top: Spacing['16'],
  right: Spacing['16'],
});

/**
 * Shared so that `fullBleed` cancels exactly the padding that `body` adds.
 */
const sidePadding = Spacing['24'];

export const header = recipe({
  base: {
    flexShrink: 0,
    padding: `${Spacing['20']} ${sidePadding} 0`,
    selectors: {
      // The close button stands there.
      [`${'[data-has-close-button]'} > &`]: { paddingRight: Spacing['60'] },
    },
  },
  variants: {
    hasBottomSpacing: {
      'title-standard': { paddingBottom: Spacing['16'] },
      'title-small': { paddingBottom: Spacing['8'] },
    },
  },
});

/**
 * Without `minHeight: 0` a flex item doesn't shrink below its content, and long content would push
 * the footer out instead of scrolling here.
 */
export const body = recipe({
  base: { flex: '0 1 auto', minHeight: 0, overflow: 'auto', paddingInline: sidePadding },
  variants: {
    hasVerticalSpacing: { true: { paddingBlock: Spacing['12'] }, false: {} },
  },
});

export const footer = recipe({
  base: { flexShrink: 0, padding: `${Spacing['16']} ${sidePadding} ${Spacing['20']}` },
  variants: {
    preferComposition: {
      true: {},
      false: {
        display: 'flex',
        flexWrap: 'wrap',
        alignItems: 'center',
        justifyContent: 'flex-end',
        gap: Spacing['8'],
      },
    },
    hasTopBorder: { true: { borderTop: `1px solid ${Color['Border Subtle']}` }, false: {} },
  },
});

export const content = style({ flex: '0 1 auto', minHeight: 0, overflow: 'auto' });

/**
 * Only fits inside an element with `sidePadding` on both sides, such as `body`. Elsewhere it would
 * stick out.
 */
export const fullBleed = style({ marginInline: `calc(${sidePadding} * -1)` });
