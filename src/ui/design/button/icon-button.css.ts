/*
 * Styles the square or round button that holds just an icon. It shares the base, the variant
 * colours and the state looks with the text button, but sets a fixed width and height. A button
 * then gets one of two further recipes, declared later so that they win: the disabled colours or
 * the forced states.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';
import { buttonBase } from './button.css.ts';
import {
  buttonColors,
  hoveredLook,
  paintedByState,
  pressedLook,
  variantColors,
} from './button-colors.css.ts';

const { Radius } = designTokens;

/**
 * The shape comes after the size, so the circular radius wins over the size's own. With a chevron
 * the width alone gives way: a medium button stays 32 pixels high and grows as wide as its content
 * and padding.
 */
export const iconButton = recipe({
  base: [buttonBase, paintedByState],
  variants: {
    variant: variantColors,
    size: {
      small: { width: 24, height: 24, borderRadius: Radius.XSmall },
      medium: { width: 32, height: 32, borderRadius: Radius.Small },
      large: { width: 40, height: 40, borderRadius: Radius.Medium },
      xlarge: { width: 48, height: 48, borderRadius: Radius.Medium },
    },
    shape: { standard: {}, circular: { borderRadius: Radius.Circular } },
    withDropdownIcon: { true: { width: 'auto', paddingLeft: 4, paddingRight: 4 }, false: {} },
  },
});

/**
 * The same surface three times, so that hovering or pressing changes nothing.
 */
const disabledTile = buttonColors(
  ['Disabled Surface', 'Disabled Surface', 'Disabled Surface'],
  'Disabled On Surface',
);
/**
 * Colours the icon alone, for variants without a surface.
 */
const disabledGlyph = buttonColors(
  ['transparent', 'transparent', 'transparent'],
  'Disabled On Surface',
);

/** After the variants, whose colours it takes away. What is painted keeps its shape. */
export const disabledIconButton = recipe({
  variants: {
    variant: {
      primary: disabledTile,
      opacity: disabledTile,
      filled: disabledTile,
      outline: disabledGlyph,
      borderless: disabledGlyph,
      transparent: disabledGlyph,
    },
  },
});

/**
 * Looks shown without pointer or keyboard. The variant adds no rule here and is merely accepted.
 */
export const pseudoState = recipe({
  variants: {
    variant: {
      primary: {},
      opacity: {},
      outline: {},
      borderless: {},
      filled: {},
      transparent: {},
    },
    active: { true: pressedLook, false: {} },
    hover: { true: hoveredLook, false: {} },
    focus: { true: focusRing, false: {} },
  },
});

export const content = style({ display: 'inline-flex', alignItems: 'center' });
