/*
 * Puts the tooltip's title and its close button at opposite ends of a row.
 */
import { style } from '@vanilla-extract/css';

export const head = style({
  display: 'flex',
  alignItems: 'start',
  justifyContent: 'space-between',
  gap: 8,
});
