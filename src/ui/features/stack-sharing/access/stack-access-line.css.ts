/*
 * Sets an icon and a short text on one unbroken line.
 */
import { style } from '@vanilla-extract/css';
import { detailText } from '#ui/design/tokens/row-texts.ts';

export const word = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 4,
  ...detailText,
  whiteSpace: 'nowrap',
});
