/*
 * Passes the colours of a button through CSS variables, so that one set of rules for hovering and
 * pressing serves every variant. `buttonColors` fills the variables for a variant or tone, and
 * `paintedByState` reads them according to the state of the element. An element needs both:
 * without the first, the second has no colours to paint with.
 */
import { createVar, type StyleRule } from '@vanilla-extract/css';
import type { ColorName } from '../tokens/color-tokens.ts';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color } = designTokens;

const surface = createVar();
const hoveredSurface = createVar();
const pressedSurface = createVar();
const ink = createVar();
const line = createVar();

type SurfaceColor = ColorName | 'transparent';

/** The colours of a variant in a tone: its surface at rest, hovered and pressed, and its text. */
export function buttonColors(
  surfaces: readonly [rest: SurfaceColor, hovered: SurfaceColor, pressed: SurfaceColor],
  text: ColorName,
  border: SurfaceColor = 'transparent',
): StyleRule {
  // All five variables are set each time, the border too, so none is inherited from an element
  // around it. With the quiet surfaces, the rest colour is `transparent` and the hovered one is
  // the token `Opacity Surface`.
  const [rest, hovered, pressed] = surfaces;
  return {
    vars: {
      [surface]: colorValue(rest),
      [hoveredSurface]: colorValue(hovered),
      [pressedSurface]: colorValue(pressed),
      [ink]: Color[text],
      [line]: colorValue(border),
    },
  };
}

/**
 * `transparent` is a CSS keyword and has no token to look up.
 */
function colorValue(color: SurfaceColor): string {
  return color === 'transparent' ? color : Color[color];
}

/**
 * In the order rest, hovered, pressed. `as const` keeps it a tuple of exactly three, as
 * `buttonColors` demands, while `satisfies` checks the names.
 */
const quietSurfaces = [
  'transparent',
  'Opacity Surface',
  'Opacity Surface - State 1',
] as const satisfies readonly SurfaceColor[];

/**
 * The quiet surfaces one step further on: what those show when hovered is the colour at rest here.
 */
const tintedSurfaces = [
  'Opacity Surface',
  'Opacity Surface - State 1',
  'Opacity Surface - State 2',
] as const satisfies readonly SurfaceColor[];

/** The neutral colours of each variant. */
export const variantColors = {
  primary: buttonColors(
    ['Primary CTA Base', 'Primary CTA Base - State 1', 'Primary CTA Base - State 2'],
    'Primary CTA On Base',
  ),
  opacity: buttonColors(tintedSurfaces, 'Text Base'),
  outline: buttonColors(quietSurfaces, 'Text Base', 'Border Base'),
  borderless: buttonColors(quietSurfaces, 'Text Base'),
  filled: buttonColors(
    ['Secondary Base', 'Secondary Base - State 1', 'Secondary Base - State 2'],
    'Secondary On Base',
  ),
  transparent: buttonColors(['transparent', 'transparent', 'transparent'], 'Text Base'),
};

export const quiet = quietSurfaces;
export const tinted = tintedSurfaces;

/**
 * These hold references to the variables, not colours, so one look fits every variant and tone.
 */
export const pressedLook = { backgroundColor: pressedSurface };
export const hoveredLook = { backgroundColor: hoveredSurface };

/** Paints an element in the colours above, in whichever state it is. */
export const paintedByState: StyleRule = {
  backgroundColor: surface,
  color: ink,
  borderColor: line,
  selectors: {
    '&:hover:not(:disabled, [aria-disabled="true"])': hoveredLook,
    '&:active:not(:disabled, [aria-disabled="true"])': pressedLook,
    // An open menu keeps its button pressed.
    '&[aria-expanded="true"]': hoveredLook,
  },
};
