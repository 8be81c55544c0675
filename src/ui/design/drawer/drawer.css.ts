/*
 * Gives the drawers their look and their place, as classes that vanilla-extract makes at build
 * time. One shared recipe sets the colors and the edge line, and further recipes add what differs
 * between a modal, an overlay and an inline drawer, so one element wears several of these at once.
 * The starting places here have to agree with the hidden ones in drawer-motion.ts, or a slide
 * would begin with a jump.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { edgeWithoutColors } from '../tokens/without-colors.ts';

const { Color, Motion, Radius, Spacing, Utilities } = designTokens;

const hairline = `1px solid ${Color['Border Subtle']}`;

/**
 * A drawer that isn't elevated gets a line on the one side that faces the page: a left drawer on
 * its right. An elevated one has a ring and a shadow instead.
 */
export const drawer = recipe({
  base: {
    boxSizing: 'border-box',
    display: 'flex',
    flexDirection: 'column',
    overflow: 'hidden',
    ...edgeWithoutColors,
    backgroundColor: Color['Background Base'],
    color: Color['Text Base'],
  },
  variants: {
    alignment: { left: {}, right: {}, bottom: {} },
    direction: { horizontal: {}, vertical: {} },
    isElevated: {
      true: {
        backgroundColor: Color['Background Raised'],
        boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Floating}`,
      },
      false: {},
    },
  },
  compoundVariants: [
    { variants: { alignment: 'left', isElevated: false }, style: { borderRight: hairline } },
    { variants: { alignment: 'right', isElevated: false }, style: { borderLeft: hairline } },
    { variants: { alignment: 'bottom', isElevated: false }, style: { borderTop: hairline } },
  ],
});

/** Where the motion of a drawer begins. The motion itself writes over it. */
export const startingPlace = recipe({
  variants: {
    alignment: {
      left: { transform: 'translate(-100%, 0)' },
      right: { transform: 'translate(100%, 0)' },
      bottom: { transform: 'translate(0, 100%)' },
    },
  },
});

export const scrim = recipe({
  base: {
    position: 'fixed',
    inset: 0,
    backgroundColor: Color['Utility Overlay'],
    opacity: 0,
  },
  variants: {
    isOpen: { true: { opacity: 1 }, false: {} },
    shouldAnimate: {
      true: { transition: `opacity ${Motion.Duration.XFast} ${Motion.Easing.Linear}` },
      false: {},
    },
  },
});

/**
 * The auto in each inset leaves one side free, so that the size decides how far the drawer reaches
 * in from its edge. The 400 pixels are a default that a size in the style attribute replaces, and
 * the viewport caps both.
 */
export const modalDrawer = recipe({
  base: { position: 'fixed', maxWidth: '100vw', maxHeight: '100vh' },
  variants: {
    alignment: {
      left: { inset: '0 auto 0 0', width: 400 },
      right: { inset: '0 0 0 auto', width: 400 },
      bottom: {
        inset: 'auto 0 0 0',
        borderTopLeftRadius: Radius.XLarge,
        borderTopRightRadius: Radius.XLarge,
      },
    },
  },
});

/**
 * A negative inset moves the clip edge outwards, so a shadow on the other three sides stays
 * visible. The 0 stands on the drawer's own edge: for left, only the left side cuts.
 */
const far = '-100vmax';

/** Cuts off what of the drawer is still outside the edge that it comes from. */
export const overlay = recipe({
  variants: {
    alignment: {
      left: { clipPath: `inset(${far} ${far} ${far} 0)` },
      right: { clipPath: `inset(${far} 0 ${far} ${far})` },
      bottom: { clipPath: `inset(${far} ${far} 0 ${far})` },
    },
  },
});

export const overlayDrawer = recipe({
  base: { borderRadius: Radius.Large },
  variants: {
    isOpen: { true: {}, false: {} },
    shouldAnimate: { true: { willChange: 'transform' }, false: {} },
  },
});

export const frame = style({
  position: 'relative',
  boxSizing: 'border-box',
  width: '100%',
  height: '100%',
  // What takes the focus in a drawer that slides in must not scroll it into view.
  overflow: 'clip',
});

export const frameBody = style({ boxSizing: 'border-box', height: '100%', overflow: 'auto' });

export const inlineDrawer = recipe({
  base: { position: 'absolute' },
  variants: {
    alignment: {
      left: { inset: '0 auto 0 0' },
      right: { inset: '0 0 0 auto' },
      bottom: { inset: 'auto 0 0 0' },
    },
  },
});

/**
 * Scrolls by itself between header and footer; contain keeps the scrolling from passing on to the
 * page once the end is reached.
 */
export const container = style({
  boxSizing: 'border-box',
  display: 'flex',
  flexDirection: 'column',
  flex: '1 1 auto',
  minHeight: 0,
  overflow: 'auto',
  overscrollBehavior: 'contain',
});

/**
 * The default padding of an axis goes away as soon as a custom one is set, so the two don't
 * compete for the same property.
 */
const sectionVariants = {
  hasCustomPaddingX: { true: {}, false: { paddingInline: Spacing['16'] } },
  hasCustomPaddingY: { true: {}, false: { paddingBlock: Spacing['12'] } },
};

export const header = recipe({
  base: { boxSizing: 'border-box', flexShrink: 0 },
  variants: {
    isBorderHidden: { true: {}, false: { borderBottom: hairline } },
    ...sectionVariants,
  },
});

export const footer = recipe({
  base: { boxSizing: 'border-box', flexShrink: 0 },
  variants: {
    isBorderHidden: { true: {}, false: { borderTop: hairline } },
    ...sectionVariants,
  },
});

export const section = style({ display: 'flex', alignItems: 'center', gap: Spacing['8'] });

/**
 * An auto margin takes up the free space in the row: shift end puts it before the item, which
 * pushes the item to the end.
 */
export const layoutItem = recipe({
  base: { minWidth: 0 },
  variants: {
    width: { hug: { flex: '0 0 auto' }, fill: { flex: '1 1 0' } },
    shift: { start: { marginInlineEnd: 'auto' }, end: { marginInlineStart: 'auto' } },
  },
});
