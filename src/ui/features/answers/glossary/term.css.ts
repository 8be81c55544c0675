/*
 * Marks an explained word by a dotted underline and a help cursor instead of italics, with a ring
 * on keyboard focus.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

export const term = style({
  fontStyle: 'normal',
  textDecoration: `underline dotted ${designTokens.Color['Text Subtle']}`,
  textUnderlineOffset: 3,
  cursor: 'help',
  selectors: { '&:focus-visible': focusRing },
});
