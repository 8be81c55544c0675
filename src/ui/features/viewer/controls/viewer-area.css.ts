/*
 * Lays out the viewer's area as a column that fills its flex parent, or as a layer fixed over the
 * window.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const area = style({
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  minWidth: 0,
  minHeight: 0,
});

export const fullScreen = style({
  position: 'fixed',
  inset: 0,
  // Just below what opens in the viewer.
  zIndex: 500,
  background: designTokens.Color['Background Subtle'],
});
