/*
 * Holds the styles of rows and cards of apps. Fixed sizes keep a row still while its controls
 * change, and data attributes set by the components switch colours. The card builds on the row and
 * overrides parts of it, so it has to be defined after it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  boxSizing: 'border-box',
  minWidth: 0,
  minHeight: 56,
  padding: '4px 8px 4px 12px',
  borderRadius: Radius.XLarge,
});

/**
 * The inset shadow draws the outline inside the 32 pixels; a border could change the space left
 * for the icon.
 */
export const icon = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 32,
  height: 32,
  borderRadius: Radius.Medium,
  background: Color['Background Raised'],
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
});

/**
 * Grid and flex items don't shrink below their content by default; minWidth 0 lets long names wrap
 * instead of pushing the actions out.
 */
export const text = style({ flex: 1, minWidth: 0, display: 'grid', gap: 1 });

export const name = style({
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Label Medium'],
  overflowWrap: 'anywhere',
});

export const status = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  fontVariantNumeric: 'tabular-nums',
  lineHeight: Type.Lineheight['Label Small'],
  // Addresses are long words.
  overflowWrap: 'anywhere',
});

/**
 * Only an item with another after it gets the dot, so a lone item has none.
 */
export const statusItem = style({
  selectors: {
    '&[data-tone="alert"]': { color: Color['Alert Base'] },
    '&:not(:last-child)::after': {
      // The dot stays with what it follows.
      content: '"\u00a0· "',
      color: Color['Text Subtle'],
      whiteSpace: 'pre-wrap',
    },
  },
});

export const statusSign = style({ marginRight: 4, verticalAlign: -1 });

export const accounts = style({ margin: 0, padding: 0, listStyle: 'none' });

/**
 * The minimum equals the height of a sign, so the row doesn't shrink when there is nothing here or
 * only the 24 pixel box below.
 */
export const actions = style({
  display: 'flex',
  alignItems: 'center',
  flexShrink: 0,
  gap: 4,
  minHeight: 32,
});

/** As large as the button that it stands for: no text beside it moves. */
export const connecting = style({
  position: 'relative',
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 24,
  height: 24,
});

/**
 * Reaches 4 pixels beyond its container on each side: around a box of 24 it measures 32. Clicks
 * pass through to what lies beneath.
 */
export const aroundButton = style({ position: 'absolute', inset: -4, pointerEvents: 'none' });

/** As large as the buttons that take its place. */
export const sign = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 32,
  height: 32,
  selectors: {
    '&[data-tone="success"]': { color: Color['Success Base'] },
    '&[data-tone="alert"]': { color: Color['Alert Base'] },
  },
});

/** Nobody sees it until the keyboard comes to it, or its menu is open. */
export const untilFocused = style({
  selectors: {
    '&:not(:focus-within):not(:has([aria-expanded="true"]))': {
      position: 'absolute',
      width: 1,
      height: 1,
      overflow: 'hidden',
      clipPath: 'inset(50%)',
    },
  },
});

/**
 * The transparent border takes up its pixel from the start, so colouring it for administrators
 * moves nothing.
 */
export const card = style([
  row,
  {
    border: '1px solid transparent',
    padding: 16,
    background: Color['Background Raised'],
    selectors: {
      '&[data-focused]': { background: Color['Background Subtle'] },
      '&[data-admin]': {
        borderColor: Color['Border Subtle'],
        background: Color['Background Subtle'],
      },
    },
  },
]);
