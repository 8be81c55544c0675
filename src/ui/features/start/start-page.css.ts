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

export const cards = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 2,
  // The prompts of a chip take their place.
  selectors: { [`${page}:has([data-smart-chip-dropdown]) &`]: { display: 'none' } },
});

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
