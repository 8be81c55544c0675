import { style } from '@vanilla-extract/css';

export const page = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 16,
  boxSizing: 'border-box',
  maxWidth: 720,
  margin: '0 auto',
  padding: '40px 32px',
  '@media': { '(width < 560px)': { padding: '24px 16px' } },
});

/** The text of the first tab stands below the title. */
export const tabs = style({ marginInline: -8 });
