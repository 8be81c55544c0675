import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

const height = 56;

export const bar = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  flexShrink: 0,
  gap: 4,
  boxSizing: 'border-box',
  height,
  padding: '0 12px 0 22px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Raised'],
});

export const field = style({
  fontSize: Type.Size['Title Medium'],
  lineHeight: Type.Lineheight['Title Medium'],
});

/** Within the edge of the window. */
export const abovePage = style({ position: 'fixed', zIndex: 3, top: 1, right: 1, left: 1 });

globalStyle(`main:has(~ ${abovePage})`, { paddingTop: height });
