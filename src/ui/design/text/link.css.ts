/*
 * Styles links as a recipe, with separate classes that freeze the hover and focus looks. The focus
 * look is one shared object, used both for real keyboard focus and for the frozen state, so the
 * two cannot drift apart.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Type, Utilities, Radius } = designTokens;

const focused = {
  outline: `${Utilities['Focus Ring'].Thickness} solid ${Color['Utility Focus Ring']}`,
  outlineOffset: '1px',
  borderRadius: Radius.XSmall,
  textDecorationLine: 'none',
} as const;

/**
 * Hovering inverts the underline: a normal link loses it, one without an underline gains it. The
 * variant's hover rule has the same specificity as the one in the base and wins because it comes
 * later.
 */
export const link = recipe({
  base: {
    color: 'inherit',
    textDecorationLine: 'underline',
    textDecorationThickness: '1px',
    textUnderlineOffset: '0.2em',
    cursor: 'pointer',
    ':hover': { textDecorationLine: 'none' },
    ':focus-visible': focused,
  },
  variants: {
    isBold: { true: { fontWeight: Type.Weight.Strong }, false: {} },
    primary: { true: { color: Color['Primary Base'] }, false: {} },
    hasNoUnderline: {
      true: { textDecorationLine: 'none', ':hover': { textDecorationLine: 'underline' } },
      false: {},
    },
    display: { inline: { display: 'inline' }, 'inline-block': { display: 'inline-block' } },
  },
  defaultVariants: { isBold: false, primary: false, hasNoUnderline: false, display: 'inline' },
});

/** Looks that stay, for pictures of a state. */
export const hovered = style({ textDecorationLine: 'none' });
/**
 * The counterpart for links with hasNoUnderline, where hovering adds the line.
 */
export const hoveredWithoutUnderline = style({ textDecorationLine: 'underline' });
export const permanentFocus = style(focused);
