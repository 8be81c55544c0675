import { style } from '@vanilla-extract/css';

export const search = style({ padding: '4px 8px' });

/** Pages have names of any length, and the menu keeps its rows. */
export const line = style({
  display: 'block',
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});
