/*
 * Wraps chips into rows that scroll when high and vanish when empty.
 */
import { style } from '@vanilla-extract/css';

export const chips = style({
  display: 'flex',
  flexWrap: 'wrap',
  gap: 6,
  maxHeight: 96,
  padding: '12px 12px 0',
  overflowY: 'auto',
  selectors: { '&:empty': { display: 'none' } },
});
