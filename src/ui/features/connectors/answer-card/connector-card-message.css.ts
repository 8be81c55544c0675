/*
 * Frames the proposed app as a raised card of at most 480 pixels, padding and border included.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

export const card = style({
  boxSizing: 'border-box',
  maxWidth: 480,
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.XLarge,
  padding: '8px 12px',
  background: Color['Background Raised'],
});
