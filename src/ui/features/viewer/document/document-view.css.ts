import { style } from '@vanilla-extract/css';

export const view = style({
  position: 'relative',
  display: 'flex',
  flex: 1,
  width: '100%',
  minHeight: 0,
});
