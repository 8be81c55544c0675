import { style } from '@vanilla-extract/css';

/** Read aloud, not seen. Whoever uses it needs a positioned element around it. */
export const visuallyHidden = style({
  position: 'absolute',
  width: 1,
  height: 1,
  margin: '0 -1px -1px 0',
  overflow: 'hidden',
  clipPath: 'inset(50%)',
  whiteSpace: 'nowrap',
  userSelect: 'none',
});
