/*
 * Styles for the handles around a table: caps at its end, grips, dividers with a button, and the
 * zone and line for resizing. The layer that holds them lets the pointer through to the table, so
 * whatever should react to it turns pointer events on again. Many handles are present but
 * transparent until hovered or focused. A divider's dot, plus and line react to the state of its
 * button, which therefore has to be declared before them.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Motion, Radius } = designTokens;

/**
 * Shared by the caps, grips and divider buttons, which spread it first and then override parts of
 * it.
 */
const handle = {
  position: 'absolute',
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  boxSizing: 'border-box',
  color: Color['Text Subtle'],
  pointerEvents: 'auto',
  transition: `opacity ${Motion.Duration.XFast}, background-color ${Motion.Duration.XFast}`,
} as const;

/** Beyond the last row and column. Shows when it is pointed at. */
export const endCap = recipe({
  base: {
    ...handle,
    borderRadius: Radius.Small,
    opacity: 0,
    selectors: {
      '&:hover, &:focus-visible': {
        backgroundColor: Color['Opacity Surface'],
        opacity: 1,
      },
    },
  },
  variants: { kind: { column: { width: 20 }, row: { height: 20 } } },
});

export const actionHandle = style({
  position: 'absolute',
  display: 'grid',
  placeItems: 'stretch',
  pointerEvents: 'auto',
});

/**
 * Static in place of the shared absolute position, so that it takes part in the layout of its
 * parent. It stays visible while its menu is expanded, even when the pointer has left.
 */
export const grip = style({
  ...handle,
  position: 'static',
  width: '100%',
  height: '100%',
  borderRadius: Radius.Small,
  opacity: 0,
  selectors: {
    '&:hover, &:focus-visible, &[aria-expanded="true"]': {
      backgroundColor: Color['Opacity Surface'],
      opacity: 1,
    },
  },
});
/**
 * Has to come after the grip to win over its opacity of 0; the grip's hover rule is more specific
 * and still gives 1.
 */
export const currentGrip = style({ opacity: 0.7 });
/** Columns are moved sideways. */
export const lying = style({ transform: 'rotate(90deg)' });

/** Between two rows or columns. Only its button can be pointed at. */
export const divider = recipe({
  base: { position: 'absolute', zIndex: 1 },
  variants: { kind: { column: { width: 4 }, row: { height: 4 } } },
});

/**
 * The offset centres 16 pixels on a divider 4 thick: (4 - 16) / 2 is -6.
 */
export const dividerButton = style({
  ...handle,
  top: -6,
  left: -6,
  zIndex: 1,
  width: 16,
  height: 16,
  borderRadius: Radius.Circular,
  selectors: {
    '&:hover, &:focus-visible': {
      backgroundColor: Color['Primary CTA Base'],
      color: Color['Primary CTA On Base'],
    },
  },
});

export const dot = style({
  width: 4,
  height: 4,
  borderRadius: Radius.Circular,
  backgroundColor: Color['Border Bold'],
  selectors: {
    [`:is(${dividerButton}:hover, ${dividerButton}:focus-visible) &`]: { display: 'none' },
  },
});
/**
 * Takes the place of the dot while the button is hovered or focused.
 */
export const dividerPlus = style({
  display: 'none',
  width: 12,
  height: 12,
  selectors: {
    [`:is(${dividerButton}:hover, ${dividerButton}:focus-visible) &`]: { display: 'block' },
  },
});

/** Where the new row or column will be. */
export const line = recipe({
  base: {
    position: 'absolute',
    backgroundColor: Color['Primary CTA Base'],
    opacity: 0,
    selectors: {
      [`:is(${dividerButton}:hover, ${dividerButton}:focus-visible) + &`]: { opacity: 1 },
    },
  },
  variants: {
    kind: {
      column: { top: 0, bottom: 0, left: 1, width: 2 },
      row: { left: 0, right: 0, top: 1, height: 2 },
    },
  },
});

/** Over the right edge of the cell that is pointed at. */
export const resizeZone = style({
  position: 'absolute',
  width: 10,
  cursor: 'col-resize',
  pointerEvents: 'auto',
  touchAction: 'none',
});

/**
 * Only left, top and height are set inline, as the line follows the pointer.
 */
export const resizeLine = style({
  position: 'absolute',
  width: 3,
  backgroundColor: Color['Primary Base'],
  pointerEvents: 'none',
});
