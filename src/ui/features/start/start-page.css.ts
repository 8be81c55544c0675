import { style } from '@vanilla-extract/css';

export const page = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 24,
  boxSizing: 'border-box',
  maxWidth: 896,
  margin: '0 auto',
  padding: '40px 32px 32px',
  '@media': { '(width < 560px)': { padding: '24px 16px' } },
});

export const stacks = style({ display: 'flex', flexDirection: 'column', gap: 12, marginTop: 4 });

export const stacksHeader = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  minHeight: 32,
});

/** Keeps the page from jumping. */
export const stacksToCome = style({ minHeight: 1000 });
