/*
 * Anchors a strip without height to the top edge of its positioned ancestor.
 */
import { style } from '@vanilla-extract/css';

/** Above the field. */
export const place = style({
  position: 'absolute',
  insetBlockEnd: '100%',
  insetInline: 0,
  height: 0,
});

export const icons = style({ display: 'flex', gap: 4 });
