/*
 * Lets the viewer's outermost element fill a flex parent and shrink below its content's size.
 */
import { style } from '@vanilla-extract/css';

export const mount = style({
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  minWidth: 0,
  minHeight: 0,
});
