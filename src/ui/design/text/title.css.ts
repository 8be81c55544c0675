/*
 * Builds the class recipe of a heading and the global rules for two things its own class can't
 * reach: bold text inside it and the text paragraph right after it.
 */
import { globalStyle } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { textColors, textWithMargins } from './text.css.ts';

const { Spacing, Type } = designTokens;

export const title = recipe({
  base: {
    margin: 0,
    fontFamily: Type.Family.Title,
    fontWeight: Type.Weight.Base,
    textWrap: 'balance',
    overflowWrap: 'break-word',
  },
  variants: {
    color: textColors,
    size: { small: size('Small'), medium: size('Medium'), large: size('Large') },
    isEmphasized: { true: { fontWeight: Type.Weight.Strong }, false: {} },
  },
  defaultVariants: { size: 'medium', isEmphasized: false },
});

/**
 * A hoisted declaration, so the recipe above can call it while the module loads.
 */
function size(word: 'Small' | 'Medium' | 'Large') {
  return {
    fontSize: Type.Size[`Title ${word}`],
    lineHeight: Type.Lineheight[`Title ${word}`],
  };
}

const { base, variants } = title.classNames;

globalStyle(`.${base} :is(b, strong)`, { fontWeight: Type.Weight.Base });
// Same specificity as the rule before, so it wins only by coming later; swapped, bold text in
// small headings would lose its strong weight.
globalStyle(`.${variants.size.small} :is(b, strong)`, { fontWeight: Type.Weight.Strong });

globalStyle(`.${base} + p.${textWithMargins}`, { marginTop: Spacing['16'] });
globalStyle(`.${variants.size.small} + p.${textWithMargins}`, { marginTop: Spacing['8'] });
