/*
 * Styles a layer that covers its page but lets the pointer through to the text, and a floating
 * menu within it that takes the pointer again.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Utilities } = designTokens;

export const layer = style({ position: 'absolute', inset: 0, pointerEvents: 'none' });

export const menu = style({
  position: 'absolute',
  display: 'flex',
  borderRadius: Radius.Medium,
  backgroundColor: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Floating}`,
  pointerEvents: 'auto',
});
