/*
 * Keeps the actions transparent until their parent is hovered or focused, or they are marked
 * visible.
 */
import { style } from '@vanilla-extract/css';

export const actions = style({
  position: 'absolute',
  insetInlineEnd: 6,
  top: 12,
  display: 'inline-flex',
  gap: 4,
  opacity: 0,
  selectors: {
    ':hover > &, :focus-within > &, &[data-actions-visible]': { opacity: 1 },
  },
});
