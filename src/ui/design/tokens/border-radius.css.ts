import { recipe } from '@vanilla-extract/recipes';
import { designTokens, radiusNames } from './design-tokens.ts';
import { recordOf } from './token-property.ts';

/** The corner radius as a class of its own, for elements that are no `Box`. */
export const borderRadiusClass = recipe({
  variants: {
    borderRadius: recordOf(radiusNames, (name) => ({ borderRadius: designTokens.Radius[name] })),
  },
  defaultVariants: { borderRadius: 'Medium' },
});
