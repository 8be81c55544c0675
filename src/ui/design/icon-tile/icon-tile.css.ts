/*
 * Styles a tile from the outside in: a wrapper, the tile's box, a surface that clips and centres
 * the content, and a layer for the badge. The lengths that differ by size arrive in CSS variables,
 * which the base component sets inline on the tile and the parts inside inherit. The badge's layer
 * lies beside the surface and not in it, so the clipping never reaches a badge.
 */
import { createVar, globalStyle, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/**
 * They have no value until a component assigns them. An `xlarge` tile with no other settings gets
 * 48px, `auto` and, as half of its offset of 6, a reach of 3px.
 */
export const outerSize = createVar();
export const innerSize = createVar();
export const stickerReach = createVar();

export const wrapper = recipe({
  base: {
    display: 'block',
    width: 'max-content',
    height: 'max-content',
    flexShrink: 0,
    color: 'inherit',
    textDecoration: 'none',
  },
  variants: {
    isInteractive: { true: { cursor: 'pointer', ':focus-visible': focusRing }, false: {} },
  },
});

/**
 * Order decides between these rules: `size` follows `shape`, so small and medium replace the
 * radius, and would do so for a circle too. The compound variants come last and make the circle
 * round again.
 */
export const tile = recipe({
  base: {
    position: 'relative',
    display: 'block',
    width: outerSize,
    height: outerSize,
    fontFamily: Type.Family.Text,
  },
  variants: {
    shape: {
      square: { borderRadius: Radius.Small },
      circle: { borderRadius: Radius.Circular },
    },
    size: {
      small: { borderRadius: Radius.XSmall, fontSize: 16 },
      medium: { borderRadius: Radius.XSmall, fontSize: 20 },
      large: { fontSize: 24 },
      xlarge: { fontSize: 28 },
      '2xlarge': { fontSize: 32 },
      '3xlarge': { fontSize: 36 },
    },
  },
  compoundVariants: [
    { variants: { shape: 'circle', size: 'small' }, style: { borderRadius: Radius.Circular } },
    { variants: { shape: 'circle', size: 'medium' }, style: { borderRadius: Radius.Circular } },
  ],
});

/**
 * Sets no colour. `IconTile` passes that as an atom in the class name.
 */
export const border = style({ borderWidth: 1, borderStyle: 'solid' });

/** Cut to the tile, which the sticker on top isn't. */
export const surface = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: '100%',
  height: '100%',
  overflow: 'hidden',
  borderRadius: 'inherit',
  lineHeight: 1,
});

/**
 * Without the constraint no width or height is set, so `innerSize` has no effect.
 */
export const content = recipe({
  base: { display: 'flex', alignItems: 'center', justifyContent: 'center' },
  variants: {
    isConstrained: { true: { width: innerSize, height: innerSize }, false: {} },
  },
});

// Reaches direct children only, so an image wrapped in another element isn't capped. The selector
// takes the variant's single class, because calling the recipe can return several, separated by
// spaces.
globalStyle(`.${content.classNames.variants.isConstrained.true} > :is(img, svg)`, {
  maxWidth: '100%',
  maxHeight: '100%',
  objectFit: 'cover',
});

/** A little larger than the tile, so that a badge in its corner reaches over the edge. */
export const sticker = style({
  position: 'absolute',
  inset: `calc(${stickerReach} * -1)`,
  pointerEvents: 'none',
});

/**
 * The corners are those of the sticker layer: on a medium tile the layer reaches 4px over each
 * edge, and so does the badge. `minWidth` lets a longer text widen it. The layer ignores the
 * pointer, so the badge has to turn it on again for itself.
 */
export const badge = recipe({
  base: {
    position: 'absolute',
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: Radius.Circular,
    // Stands out from the tile by a ring in the page's colour.
    boxShadow: `0 0 0 1px ${Color['Background Base']}`,
    backgroundColor: Color['Background Base'],
    color: Color['Text Base'],
    fontWeight: Type.Weight.Strong,
    lineHeight: 1,
    pointerEvents: 'auto',
  },
  variants: {
    position: {
      'top-left': { top: 0, left: 0 },
      'top-right': { top: 0, right: 0 },
      'bottom-left': { bottom: 0, left: 0 },
      'bottom-right': { bottom: 0, right: 0 },
    },
    isSmall: {
      true: { minWidth: 12, height: 12, fontSize: 8 },
      false: { minWidth: 16, height: 16, fontSize: 10 },
    },
  },
});

// These rules win over the size attributes of an SVG, so an icon of 16 pixels takes the height of
// a badge of 12.
globalStyle(`.${badge.classNames.base} > :is(img, svg)`, { width: '100%', height: '100%' });
