/*
 * Gives single-line fields and text areas a common frame, with text and measures by size. The
 * frame is a recipe whose later variants win over earlier ones: an invalid field keeps its alert
 * border even when transparent. Being disabled would likewise bring border and surface back, so
 * the compound variant removes them again and leaves only the disabled text colour.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

/**
 * Has to stand before the styles: they call text and corner, which are hoisted, while the module
 * loads, and those read Type and Radius.
 */
const { Color, Motion, Radius, Spacing, Type } = designTokens;

/**
 * The negative offset pulls the outline over the border of one pixel, so no gap shows between
 * them.
 */
const ring = {
  outline: `${designTokens.Utilities['Focus Ring'].Thickness} solid ${Color['Utility Focus Ring']}`,
  outlineOffset: '-1px',
};

/** The frame of everything that takes a value. It shows the focus of what it holds. */
export const fieldLook = recipe({
  base: {
    margin: 0,
    border: `1px solid ${Color['Border Bold']}`,
    backgroundColor: Color['Background Base'],
    color: Color['Text Base'],
    fontFamily: Type.Family.Text,
    fontWeight: Type.Weight.Base,
    textAlign: 'start',
    transition: `border-color ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
    ':hover': { borderColor: Color['Text Subtle'] },
    selectors: { '&:focus-visible, &:has(input:focus)': ring },
  },
  variants: {
    isTransparent: {
      true: {
        backgroundColor: 'transparent',
        borderColor: 'transparent',
        ':hover': { borderColor: 'transparent' },
        // What surrounds a transparent field shows the focus.
        selectors: { '&:focus-visible, &:has(input:focus)': { outline: 'none' } },
      },
      false: {},
    },
    isInvalid: {
      true: { borderColor: Color['Alert Base'], ':hover': { borderColor: Color['Alert Base'] } },
      false: {},
    },
    disabled: {
      true: {
        borderColor: Color['Border Subtle'],
        backgroundColor: Color['Disabled Surface'],
        color: Color['Disabled On Surface'],
        ':hover': { borderColor: Color['Border Subtle'] },
      },
      false: {},
    },
  },
  compoundVariants: [
    {
      variants: { isTransparent: true, disabled: true },
      style: {
        backgroundColor: 'transparent',
        borderColor: 'transparent',
        ':hover': { borderColor: 'transparent' },
      },
    },
  ],
});

/** The text of a field by its size. */
export const fieldText = {
  small: text('Small'),
  medium: text('Small'),
  large: text('Medium'),
};

/** Sizes of fields of one line: 24, 32 and 40 pixels high. */
export const fieldSize = recipe({
  variants: {
    size: {
      small: [{ minHeight: 24, padding: `0 ${Spacing['6']}` }, corner('XSmall'), fieldText.small],
      medium: [{ minHeight: 32, padding: `0 ${Spacing['8']}` }, corner('Small'), fieldText.medium],
      large: [{ minHeight: 40, padding: `0 ${Spacing['12']}` }, corner('Medium'), fieldText.large],
    },
  },
});

/**
 * Some browsers draw placeholders half transparent by default; full opacity makes the colour come
 * out as given.
 */
export const placeholder = style({
  '::placeholder': { color: Color['Text Subtle'], opacity: 1 },
});

/**
 * Font size and line height come from the same step, so they can't drift apart.
 */
function text(size: 'Small' | 'Medium') {
  return { fontSize: Type.Size[`Text ${size}`], lineHeight: Type.Lineheight[`Text ${size}`] };
}

/**
 * Fields get rounder as they grow, from XSmall for small ones to Medium for large ones.
 */
function corner(radius: 'XSmall' | 'Small' | 'Medium') {
  return { borderRadius: Radius[radius] };
}
