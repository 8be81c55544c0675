import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const launcher = style({
  display: 'flex',
  flexDirection: 'column',
  height: '100%',
  background: Color['Background Raised'],
});

export const bar = style({
  display: 'flex',
  alignItems: 'center',
  flexShrink: 0,
  gap: 4,
  boxSizing: 'border-box',
  height: 56,
  padding: '0 12px 0 22px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
});

export const field = style({
  fontSize: Type.Size['Title Medium'],
  lineHeight: Type.Lineheight['Title Medium'],
});

export const body = style({ display: 'flex', flex: 1, minHeight: 0 });
