/*
 * Places the tools as a small raised box over the top right corner of the nearest positioned
 * ancestor.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

export const tools = style({
  position: 'absolute',
  top: 12,
  right: 12,
  zIndex: 1,
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  padding: 4,
  borderRadius: Radius.Medium,
  background: Color['Background Raised'],
  transition: 'opacity 200ms',
});

/**
 * Only opacity changes, so faded tools can still take the focus.
 */
export const faded = style({ opacity: 0 });
