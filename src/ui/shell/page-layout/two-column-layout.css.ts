/*
 * Styles for a grid whose `data-columns` value sets one or two tracks, the wide one taking two
 * thirds of what the gap leaves.
 */
import { style } from '@vanilla-extract/css';

export const layout = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 24,
  boxSizing: 'border-box',
  width: '100%',
  maxWidth: 900,
  margin: '0 auto',
  padding: '0 32px',
  '@media': { '(width < 560px)': { padding: '0 16px' } },
});

export const columns = style({
  display: 'grid',
  gap: 32,
  selectors: {
    '&[data-columns="1"]': { gridTemplateColumns: 'minmax(0, 1fr)' },
    '&[data-columns="2"]': { gridTemplateColumns: 'minmax(0, 2fr) minmax(0, 1fr)' },
  },
});

export const main = style({ minWidth: 0 });

/**
 * In one column it is drawn above the main part, though it follows it in the markup.
 */
export const sidebar = style({
  minWidth: 0,
  selectors: { '[data-columns="1"] > &': { order: -1 } },
});

export const sticky = style({ position: 'sticky', top: 24 });
