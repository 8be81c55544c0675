/*
 * Limits the chip of a searched picture and crops its thumbnail square.
 */
import { style } from '@vanilla-extract/css';

export const image = style({ flexShrink: 0, maxWidth: 200 });

export const preview = style({
  display: 'block',
  width: 16,
  height: 16,
  borderRadius: 3,
  objectFit: 'cover',
});
