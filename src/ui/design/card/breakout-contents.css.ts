/*
 * Lets content reach out of its container through negative margins. A class from steps sets the
 * reach, and contents and bottom negate it, so they need a step beside them.
 */
import { createVar, style, styleVariants } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

const { Spacing } = designTokens;

const reach = createVar();

/** Reaches past both sides of the container. */
export const contents = style({ marginInline: `calc(${reach} * -1)` });

/**
 * The zero needs its unit: a bare 0 would turn the calc() into a plain number, which is no valid
 * margin.
 */
export const steps = styleVariants({
  none: { vars: { [reach]: '0px' } },
  xsmall: { vars: { [reach]: Spacing['Micro XSmall'] } },
  small: { vars: { [reach]: Spacing['Micro Small'] } },
  standard: { vars: { [reach]: Spacing['Micro Medium'] } },
  large: { vars: { [reach]: Spacing['Micro Large'] } },
  xlarge: { vars: { [reach]: Spacing['Micro XLarge'] } },
});

export const bottom = style({ marginBottom: `calc(${reach} * -1)` });
