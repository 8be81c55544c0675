import { createVar, fallbackVar, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing, insetFocusRing } from '../tokens/focus-ring.ts';
import { forcedColors } from '../tokens/without-colors.ts';

const { Color, Motion, Radius, Spacing, Type } = designTokens;

const rowHeight = 48;
const selectorHeight = 2;

export const tabs = style({ color: Color['Text Base'] });

/**
 * The bar is positioned against this box, the same element that TabsSelector measures from, so
 * both count from one edge.
 */
export const container = style({ position: 'relative' });

export const row = style({
  display: 'flex',
  boxSizing: 'border-box',
  height: rowHeight,
  margin: 0,
  padding: 0,
  listStyle: 'none',
});

/** What a group says about the tabs in it. */
const tabFlex = createVar();
const tabPadding = createVar();
/**
 * Read without a fallback, so a group has to name a focusRingStyle; TabsGroup defaults to
 * "outset".
 */
const ringOffset = createVar();

/**
 * For "justified" each tab starts from a basis of 0 and grows by the same share; the other
 * variants leave the variable unset, and the tab falls back to its own width.
 */
export const group = recipe({
  variants: {
    variant: {
      legacy: {},
      justified: { vars: { [tabFlex]: '1 1 0' } },
      responsive: {},
    },
    hasDivider: {
      true: { boxShadow: `inset 0 -1px 0 ${Color['Border Subtle']}` },
      false: {},
    },
    hasHorizontalPadding: { true: { vars: { [tabPadding]: Spacing['8'] } }, false: {} },
    focusRingStyle: {
      outset: { vars: { [ringOffset]: focusRing.outlineOffset } },
      inset: { vars: { [ringOffset]: insetFocusRing.outlineOffset } },
    },
  },
});

/**
 * Overrides the offset of the shared ring, since the group decides on which side of the edge it is
 * drawn.
 */
const focused = { ...focusRing, outlineOffset: ringOffset };

const hovered = { color: Color['Text Base'] };

/**
 * The focus and hover variants repeat the looks of the pseudo-classes, for a caller that wants
 * them without the real state.
 */
export const tab = recipe({
  base: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    flex: fallbackVar(tabFlex, '0 0 auto'),
    minWidth: 0,
    paddingInline: fallbackVar(tabPadding, '0'),
    boxSizing: 'border-box',
    height: rowHeight,
    cursor: 'pointer',
    userSelect: 'none',
    whiteSpace: 'nowrap',
    borderRadius: Radius.Small,
    outline: 'none',
    color: Color['Text Subtle'],
    fontFamily: Type.Family.Action,
    fontSize: Type.Size['Action Medium'],
    fontWeight: Type.Weight.Strong,
    transition: `color ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
    selectors: {
      '&:hover': hovered,
      '&[aria-selected="true"]': hovered,
      '&:focus-visible': focused,
    },
  },
  variants: {
    focus: { true: focused, false: {} },
    hover: { true: hovered, false: {} },
  },
});

export const tabContent = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  gap: Spacing['Micro Small'],
});

export const accessory = style({ display: 'flex' });

/**
 * The top is 48 - 2 = 46, so the bar ends exactly at the bottom of the row. It starts at the
 * inline start, to which the measured offset is added in either direction of script.
 */
export const selector = recipe({
  base: {
    position: 'absolute',
    top: rowHeight - selectorHeight,
    insetInlineStart: 0,
    height: selectorHeight,
    pointerEvents: 'none',
    backgroundColor: Color['Text Base'],
    '@media': { [forcedColors]: { backgroundColor: 'CanvasText' } },
  },
  variants: {
    shouldAnimate: {
      true: {
        transition: `transform ${Motion.Duration.XFast} ${Motion.Easing.Balanced}, width ${Motion.Duration.XFast} ${Motion.Easing.Balanced}`,
      },
      false: {},
    },
  },
});

export const panel = style({ outline: 'none' });

export const overflowRow = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  height: rowHeight,
});

/** Laid out like the row, with some room to spare at the end. */
export const copies = style({
  position: 'absolute',
  inset: '0 16px 0 0',
  display: 'flex',
  alignItems: 'center',
  visibility: 'hidden',
  pointerEvents: 'none',
});

/**
 * A basis of 0 and no minimum width let the list become narrower than its tabs; what sticks out is
 * clipped.
 */
export const copiesList = style([row, { flex: '1 1 0', minWidth: 0, overflow: 'hidden' }]);

/** Only assistive technology finds the element. */
export const invisible = style({
  selectors: {
    '&&': {
      position: 'absolute',
      width: 1,
      height: 1,
      padding: 0,
      overflow: 'hidden',
      clipPath: 'inset(50%)',
    },
  },
});

/**
 * The line under the button stands at 50% + 22 pixels. With the button centred in a row of 48 that
 * is 24 + 22 = 46, level with the bar of a tab. The doubled class in the quiet variant outweighs
 * the button's own colour rules of a single class.
 */
export const overflowTrigger = recipe({
  base: {
    flexShrink: 0,
    selectors: {
      // The row stands for the tab that has the keyboard where nobody sees it.
      [`${overflowRow}:has(${invisible}:focus-visible) &`]: focusRing,
    },
  },
  variants: {
    hasSelectedTab: {
      true: {
        position: 'relative',
        // Where the bar of a tab would be.
        '::after': {
          content: '',
          position: 'absolute',
          top: `calc(50% + ${rowHeight / 2 - selectorHeight}px)`,
          insetInline: 0,
          height: selectorHeight,
          backgroundColor: Color['Text Base'],
        },
      },
      // As quiet as the tabs that aren't selected.
      false: {
        selectors: {
          '&&:not(:hover, [aria-expanded="true"])': { color: Color['Text Subtle'] },
        },
      },
    },
  },
});

export const unselectedItem = style({ color: Color['Text Subtle'] });
