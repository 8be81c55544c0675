/*
 * Builds the recipe behind running text and labels from the design tokens. Size sets font size and
 * line height together, and compound variants then replace the line height for labels. Where rules
 * are equally specific the later one wins, so the order of the variants and of the global rules is
 * part of the result.
 */
import { globalStyle } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Spacing, Type } = designTokens;

/**
 * The keys are also the colour names that Text accepts. "faint" and "subtle" share one token.
 */
export const textColors = {
  standard: { color: Color['Text Base'] },
  faint: { color: Color['Text Subtle'] },
  subtle: { color: Color['Text Subtle'] },
  disabled: { color: Color['Disabled On Surface'] },
  error: { color: Color['Alert Base'] },
  inherit: { color: 'inherit' },
};

export const text = recipe({
  base: {
    fontFamily: Type.Family.Text,
    fontWeight: Type.Weight.Base,
    // A name without spaces stays in its place.
    overflowWrap: 'break-word',
  },
  variants: {
    variant: { paragraph: {}, label: {} },
    size: {
      xsmall: size('XSmall'),
      small: size('Small'),
      medium: size('Medium'),
      large: size('Large'),
      xlarge: size('XLarge'),
    },
    color: textColors,
    monospace: {
      true: { fontFamily: Type.Family.Monospace, fontWeight: Type.Weight.Monospace },
      false: {},
    },
    isBold: { true: { fontWeight: Type.Weight.Strong }, false: {} },
    withoutWrap: { true: { whiteSpace: 'nowrap' }, false: {} },
    withMargins: {
      true: { selectors: { 'p&': { margin: `${Spacing['8']} 0` } } },
      false: { selectors: { 'p&': { margin: 0 } } },
    },
    // After the sizes, whose line height it takes away.
    withoutLineHeight: { true: { lineHeight: 'unset' }, false: {} },
  },
  compoundVariants: [
    label('xsmall', 'XSmall'),
    label('small', 'Small'),
    label('medium', 'Medium'),
    label('large', 'Large'),
    label('xlarge', 'XLarge'),
    {
      variants: { monospace: true, isBold: true },
      style: { fontWeight: Type.Weight['Monospace Strong'] },
    },
  ],
  defaultVariants: {
    size: 'medium',
    variant: 'paragraph',
    isBold: false,
    monospace: false,
    withMargins: true,
  },
});

type SizeWord = 'XSmall' | 'Small' | 'Medium' | 'Large' | 'XLarge';

/**
 * "Small" becomes the token name "Text Small". This and the function below are called by the
 * recipe above them, which works because function declarations are hoisted; as arrow functions in
 * constants they would fail on loading.
 */
function size(word: SizeWord) {
  return {
    fontSize: Type.Size[`Text ${word}`],
    lineHeight: Type.Lineheight[`Text ${word}`],
  };
}

/**
 * Compound styles come after all plain variants and would beat the unset line height, hence the
 * condition that it is off. That variant has no default, so a caller must pass false explicitly,
 * as Text does, to get the label's line height.
 */
function label(name: 'xsmall' | 'small' | 'medium' | 'large' | 'xlarge', word: SizeWord) {
  return {
    variants: { variant: 'label' as const, size: name, withoutLineHeight: false },
    style: { lineHeight: Type.Lineheight[`Label ${word}`] },
  };
}

const { base, variants } = text.classNames;

globalStyle(`.${base} :is(b, strong)`, { fontWeight: Type.Weight.Strong });
// Has the same specificity as the rule above and must follow it to win, since monospace text
// carries both classes.
globalStyle(`.${variants.monospace.true} :is(b, strong)`, {
  fontWeight: Type.Weight['Monospace Strong'],
});

/**
 * Present on a text of any tag unless margins are turned off, though only paragraph elements get
 * room from it.
 */
export const textWithMargins = variants.withMargins.true;
