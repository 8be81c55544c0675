/*
 * Draws the thin upright line handed to the agents menu as its divider.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const divider = style({
  width: 1,
  height: 16,
  margin: '0 4px',
  background: designTokens.Color['Border Subtle'],
});
