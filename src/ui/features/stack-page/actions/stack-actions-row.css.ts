/*
 * Lays out the toolbar's buttons in one row, 8 pixels apart.
 */
import { style } from '@vanilla-extract/css';

export const row = style({ display: 'flex', alignItems: 'center', gap: 8, margin: '16px 0 24px' });
