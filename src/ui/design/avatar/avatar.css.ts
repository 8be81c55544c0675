/*
 * Styles an avatar in layers: a wrapper for focus and hover, the tile with its ring, the shape
 * that cuts the content, and the photo, text or figure within. Sizes and clip path come down as
 * custom properties, where a container's override wins over the size variant. Rings and tints are
 * pseudo-elements, so they need no markup.
 */
import { createVar, fallbackVar, style, styleVariants } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { tabularFigures } from '../tokens/fonts.ts';

const { Color, Type } = designTokens;

/** Holds the reference to the shape. */
export const clipPathProperty = '--tvm-avatar-clip-path';

/**
 * Without a shape this is none, and the radius of 50% alone does the rounding.
 */
const clipPath = `var(${clipPathProperty}, none)`;

/** Pixels: the tile without its ring. */
const tileSize = createVar();
const textSize = createVar();

/** Set by a container that has its own sizes. */
export const tileSizeOverride = createVar();
export const textSizeOverride = createVar();

/**
 * The negative z-index puts the ring behind the content, and the isolation of the element that
 * carries it keeps it in front of the page. Whoever spreads this has to add an inset.
 */
const ring = {
  content: '""',
  position: 'absolute',
  borderRadius: '50%',
  clipPath,
  zIndex: -1,
} as const;

export const wrapper = style({
  position: 'relative',
  display: 'inline-flex',
  flexShrink: 0,
  verticalAlign: 'middle',
  borderRadius: '50%',
  isolation: 'isolate',
});

const focused = {
  // The ring has the shape of the tile, which no outline can have.
  '::before': { ...ring, inset: -2, backgroundColor: Color['Utility Focus Ring'] },
} as const;

/**
 * Real and previewed states share these. They only colour an ::after that interactive creates, so
 * a hover preview needs that class too, while focused brings its whole ring along.
 */
const hovered = { '::after': { opacity: 1, backgroundColor: Color['Opacity Surface'] } };
const pressed = { '::after': { opacity: 1, backgroundColor: Color['Opacity Surface - State 1'] } };

export const focusable = style({
  selectors: {
    '&:focus-visible': { outline: 'none' },
    '&:focus-visible::before, &:has(:focus-visible)::before': focused['::before'],
  },
});

/**
 * The inset leaves out the tile's margin: around a tile of 32 pixels the wrapper measures 34, and
 * the tint 32 again. Active follows hover because a pressed avatar is hovered as well, and the
 * later rule wins.
 */
export const interactive = style({
  cursor: 'pointer',
  '::after': {
    content: '""',
    position: 'absolute',
    inset: 1,
    borderRadius: '50%',
    clipPath,
    opacity: 0,
    pointerEvents: 'none',
  },
  selectors: {
    '&:hover::after': hovered['::after'],
    '&:active::after': pressed['::after'],
  },
});

/** For good, to preview a state. */
export const pseudoState = styleVariants({ hover: hovered, active: pressed, focus: focused });

/**
 * The margin makes room for the ring, which reaches 1 pixel past the tile. It stays without an
 * outline, so a medium avatar takes up 34 pixels either way.
 */
export const avatar = recipe({
  base: {
    position: 'relative',
    display: 'inline-flex',
    isolation: 'isolate',
    width: fallbackVar(tileSizeOverride, tileSize),
    height: fallbackVar(tileSizeOverride, tileSize),
    margin: 1,
    lineHeight: 1,
  },
  variants: {
    size: {
      xsmall: sizes(16, 8),
      small: sizes(24, 10),
      medium: sizes(32, 12),
      large: sizes(40, 14),
    },
    hasNoOutline: {
      true: {},
      false: { '::before': { ...ring, inset: -1, backgroundColor: Color['Background Base'] } },
    },
  },
});

/**
 * Sets variables instead of a width, so that the overrides can win and the text inside inherits
 * its size.
 */
function sizes(tile: number, text: number) {
  return { vars: { [tileSize]: `${tile}px`, [textSize]: `${text}px` } };
}

/** Cuts photo, text and guest to the shape. */
export const shape = style({
  position: 'relative',
  display: 'block',
  width: '100%',
  height: '100%',
  overflow: 'hidden',
  borderRadius: '50%',
  selectors: {
    // The shape reaches past the circle.
    '.tvm-Avatar--modern > &': { borderRadius: 0, clipPath },
  },
});

export const image = recipe({
  base: { display: 'block', width: '100%', height: '100%', objectFit: 'cover' },
  variants: { isInactive: { true: { filter: 'grayscale(1)', opacity: 0.5 }, false: {} } },
});

export const text = recipe({
  base: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    width: '100%',
    height: '100%',
    fontFamily: Type.Family.Title,
    fontSize: fallbackVar(textSizeOverride, textSize),
    fontWeight: 500,
    whiteSpace: 'nowrap',
    userSelect: 'none',
    selectors: { '&[data-initials]::before': { content: 'attr(data-initials)' } },
  },
  variants: {
    look: {
      person: {},
      number: {
        // On a page of any colour, also where it lies over a neighbour.
        backgroundColor: Color['Background Base'],
        backgroundImage: `linear-gradient(${Color['Opacity Surface - State 2']} 0 0)`,
        color: Color['Text Base'],
        ...tabularFigures,
      },
      inactive: {
        backgroundColor: Color['Disabled Surface'],
        color: Color['Disabled On Surface'],
      },
    },
  },
});

/**
 * Percentages of translate refer to the figure itself. In a tile of 32 pixels it is 48 high and
 * starts at 16 - 19.2 = -3.2, which is 4.8 lower than if it were centred.
 */
export const guest = style({
  position: 'absolute',
  left: '50%',
  top: '50%',
  width: '150%',
  height: '150%',
  translate: '-50% -40%',
});
