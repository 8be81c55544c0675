import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

/** While there is nothing to send the button keeps its shape. */
export const waiting = style({
  selectors: { '&&': { background: designTokens.Color['Opacity Surface'] } },
});
