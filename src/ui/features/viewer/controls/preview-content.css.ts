/*
 * A column that floating tools are positioned against, free to shrink.
 */
import { style } from '@vanilla-extract/css';

export const frame = style({
  position: 'relative',
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  minHeight: 0,
});
