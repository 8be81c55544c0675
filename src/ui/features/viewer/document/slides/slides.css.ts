import { style } from '@vanilla-extract/css';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

export const area = style({
  display: 'flex',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
  overflow: 'auto',
  ':focus-visible': insetFocusRing,
});

/** In the middle, and all of it can be reached when it is larger than its room. */
export const slide = style({ position: 'relative', flexShrink: 0, margin: 'auto' });
