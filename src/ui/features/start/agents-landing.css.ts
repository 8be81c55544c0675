/*
 * Sets the agents in a column and their cards in a grid whose columns are at least 220px wide, or
 * the full width where there is less room.
 */
import { style } from '@vanilla-extract/css';

export const agents = style({ display: 'flex', flexDirection: 'column', gap: 12 });

export const cards = style({
  display: 'grid',
  gridTemplateColumns: 'repeat(auto-fill, minmax(min(220px, 100%), 1fr))',
  gap: 12,
});
