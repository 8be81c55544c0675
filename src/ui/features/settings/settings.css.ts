import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const color = designTokens.Color;
const focusRing = { outline: `2px solid ${color['Primary CTA Base']}`, outlineOffset: -2 };

export const page = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 16,
  boxSizing: 'border-box',
  maxWidth: 720,
  margin: '0 auto',
  padding: '40px 32px',
});

export const tabs = style({
  display: 'flex',
  gap: 20,
  borderBottom: `1px solid ${color['Border Subtle']}`,
});

export const tab = style({
  padding: '8px 0',
  border: 0,
  borderBottom: '2px solid transparent',
  marginBottom: -1,
  background: 'none',
  color: color['Text Subtle'],
  font: 'inherit',
  fontSize: 13,
  cursor: 'default',
  selectors: {
    '&[aria-selected="true"]': { borderColor: color['Text Base'], color: color['Text Base'] },
    '&:focus-visible': { ...focusRing, borderRadius: 4 },
  },
});

export const section = style({ marginTop: 24 });

export const heading = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  margin: '0 0 4px',
  fontSize: 13,
  fontWeight: 600,
});

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  boxSizing: 'border-box',
  width: '100%',
  minHeight: 44,
  padding: '6px 8px',
  border: 0,
  borderRadius: 6,
  background: 'none',
  color: color['Text Base'],
  font: 'inherit',
  fontSize: 13,
  textAlign: 'start',
  cursor: 'default',
  selectors: {
    'button&:enabled:hover, label&:not([data-disabled]):hover': {
      background: color['Opacity Surface'],
    },
    '&:disabled, &[data-disabled]': { color: color['Disabled On Surface'] },
    '&:focus-visible, &:focus-within:has(:focus-visible)': focusRing,
  },
});

export const label = style({ flex: 1, minWidth: 0 });
export const subtitle = style({ display: 'block', color: color['Text Subtle'], fontSize: 12 });
export const value = style({ color: color['Text Subtle'] });

export const control = style({
  width: 16,
  height: 16,
  margin: 0,
  accentColor: color['Primary CTA Base'],
});

export const keys = style({ display: 'flex', alignItems: 'center', gap: 4 });

export const recorder = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  minWidth: 120,
  minHeight: 28,
  padding: '0 8px',
  border: `1px solid ${color['Border Bold']}`,
  borderRadius: 6,
  outline: 'none',
  color: color['Text Subtle'],
  selectors: {
    '&:focus': { borderColor: color['Primary CTA Base'] },
    '&[aria-invalid="true"]': { borderColor: color['Alert Base'] },
  },
});
