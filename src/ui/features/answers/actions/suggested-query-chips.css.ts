/*
 * Lays the chips out in rows that wrap.
 */
import { style } from '@vanilla-extract/css';

export const chips = style({ display: 'flex', flexWrap: 'wrap', gap: 8 });

/**
 * Grows to fill its row.
 */
export const place = style({ flex: '1 1 auto' });
