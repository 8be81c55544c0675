/*
 * Sizes the placeholders of the loading page. The row height comes from the real rows, so the list
 * doesn't jump when they replace these.
 */
import { style } from '@vanilla-extract/css';
import { rowHeight } from '../items/stack-item-row.css.ts';

export const sign = style({ width: 64 });
export const line = style({ flex: 1, margin: '6px 0' });
export const text = style({ margin: '8px 0 6px' });
/** As high as the buttons that will be there. */
export const actions = style({ height: 80 });
export const row = style({ display: 'flex', alignItems: 'center', gap: 12, height: rowHeight });
export const icon = style({ width: 32 });
export const texts = style({ display: 'grid', flex: 1, gap: 8 });
