import { style } from '@vanilla-extract/css';

export const page = style({ height: '100%' });

/** Where the first answer will stand. */
export const beginning = style({
  display: 'grid',
  justifyItems: 'center',
  gap: 20,
  margin: 'auto 0',
});
