/*
 * Styles a key cap, the text on its face and a row of caps. Cap and face are separate recipes with
 * the same size names: one sets the edges, corners and side padding, the other the font and line
 * height. A new size therefore has to be added to both.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Radius, Spacing, Type } = designTokens;

/**
 * The centring works only in a flex or grid box. The recipe sets no display, so another class on
 * the element has to.
 */
export const keycap = recipe({
  base: {
    position: 'relative',
    alignItems: 'center',
    justifyContent: 'center',
    fontFamily: 'inherit',
    verticalAlign: 'middle',
  },
  variants: {
    size: {
      xsmall: size(20, Radius.XSmall, Spacing['Micro XSmall']),
      small: size(24, Radius.Small, Spacing['Micro XSmall']),
      medium: size(32, Radius.Medium, Spacing['Micro Small']),
      large: size(40, Radius.Large, Spacing['Micro Medium']),
      xlarge: size(48, Radius.XLarge, Spacing['Micro Medium']),
    },
    variant: {
      filled: {
        border: `1px solid ${Color['Border Subtle']}`,
        backgroundColor: Color['Background Base'],
      },
      outline: { border: `1px solid ${Color['Border Base']}` },
      opacity: { backgroundColor: Color['Opacity Surface - State 1'] },
    },
  },
});

/**
 * The edges are minimums, so a longer text widens the cap. The recipe above calls this while the
 * module loads, which works for a hoisted function declaration but not for a constant.
 */
function size(edge: number, borderRadius: string, padding: string) {
  return { minWidth: edge, minHeight: edge, borderRadius, paddingInline: padding };
}

/**
 * The browser goes through the families sign by sign, so a character missing in the first font is
 * drawn from the next.
 */
export const face = recipe({
  base: {
    display: 'inline-flex',
    fontFamily: `"Key Signs", ${Type.Family.Text}, ${Type.Family.Monospace}`,
    fontWeight: Type.Weight.Base,
    whiteSpace: 'nowrap',
  },
  variants: {
    size: {
      xsmall: { fontSize: Type.Size['Text XSmall'], lineHeight: 1 },
      small: { fontSize: Type.Size['Text Medium'], lineHeight: 1 },
      medium: { fontSize: Type.Size['Text Medium'], lineHeight: Type.Lineheight['Text Large'] },
      large: { fontSize: Type.Size['Text Large'], lineHeight: Type.Lineheight['Text Large'] },
      xlarge: { fontSize: Type.Size['Text Large'], lineHeight: Type.Lineheight['Text Large'] },
    },
    color: { base: { color: Color['Text Base'] }, inherited: { color: 'currentcolor' } },
  },
});

export const group = style({ position: 'relative', fontFamily: 'inherit', whiteSpace: 'nowrap' });

/**
 * Matches a cap only when another comes before it, so three caps get two gaps. Hidden spans stand
 * between the caps of a group, which is why a selector for directly adjacent siblings would match
 * none.
 */
export const groupItem = style({
  selectors: { '& ~ &': { marginInlineStart: Spacing['Micro XSmall'] } },
});
