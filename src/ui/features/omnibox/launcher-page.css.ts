import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const color = designTokens.Color;

export const launcher = style({ display: 'flex', flexDirection: 'column', height: '100%' });

export const query = style({
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 56,
  padding: '0 20px',
  border: 0,
  borderBottom: `1px solid ${color['Border Subtle']}`,
  outline: 'none',
  background: 'none',
  color: color['Text Base'],
  font: 'inherit',
  fontSize: 18,
});

export const rows = style({ flex: 1, padding: 8, overflowY: 'auto' });

export const row = style({
  padding: '8px 12px',
  borderRadius: 8,
  selectors: { '&[aria-selected="true"]': { background: color['Opacity Surface - State 1'] } },
});
