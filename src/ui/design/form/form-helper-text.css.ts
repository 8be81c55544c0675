/*
 * Styles the text under a field by three separate choices: colour, alignment and flex layout.
 * Alignment sets justifyContent besides textAlign, because textAlign alone doesn't move flex
 * items.
 */
import { globalStyle } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Spacing, Type } = designTokens;

export const helperText = recipe({
  base: {
    marginTop: Spacing['8'],
    fontFamily: Type.Family.Text,
    fontSize: Type.Size['Text Small'],
    lineHeight: Type.Lineheight['Text Small'],
  },
  variants: {
    variant: {
      default: { color: Color['Text Subtle'] },
      warning: { color: Color['Warning Base'] },
      success: { color: Color['Success Base'] },
      alert: { color: Color['Alert Base'] },
    },
    alignRight: { true: { justifyContent: 'flex-end', textAlign: 'end' }, false: {} },
    flex: { true: { display: 'flex', alignItems: 'flex-start' }, false: {} },
  },
});

// A style can only target its own element, so the icon is reached by a global rule on the class of
// the flex variant. It applies to direct children only.
globalStyle(`.${helperText.classNames.variants.flex.true} > svg`, {
  flexShrink: 0,
  // In the middle of the first line.
  marginBlock: 2,
  marginInlineEnd: Spacing['4'],
});
