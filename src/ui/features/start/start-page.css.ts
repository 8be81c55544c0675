import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const color = designTokens.Color;

export const page = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 24,
  boxSizing: 'border-box',
  maxWidth: 760,
  margin: '0 auto',
  padding: '12vh 32px 32px',
});

export const cards = style({ display: 'flex', flexDirection: 'column', gap: 2 });

const line = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  boxSizing: 'border-box',
  minHeight: 44,
  padding: '0 12px',
  border: 0,
  borderRadius: 8,
  background: 'none',
  color: color['Text Base'],
  font: 'inherit',
  fontSize: 14,
  textAlign: 'start',
  cursor: 'default',
});

export const card = style([
  line,
  {
    selectors: {
      '&:hover': { background: color['Opacity Surface'] },
      '&:focus-visible': { outline: `2px solid ${color['Primary CTA Base']}` },
    },
  },
]);

export const keys = style({ display: 'flex', gap: 4, marginLeft: 'auto' });

export const launcher = style({ display: 'flex', flexDirection: 'column', height: '100%' });

export const query = style({
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 60,
  padding: '8px 20px 0',
  border: 0,
  borderBottom: `1px solid ${color['Border Subtle']}`,
  outline: 'none',
  background: 'none',
  color: color['Text Base'],
  font: 'inherit',
  fontSize: 18,
  selectors: { '&::placeholder': { color: color['Text Subtle'] } },
});

export const commands = style({ flex: 1, padding: 8, overflowY: 'auto' });

export const command = style([
  line,
  { selectors: { '&[aria-selected="true"]': { background: color['Opacity Surface - State 1'] } } },
]);

export const nothing = style({ padding: 12, color: color['Text Subtle'] });
