/*
 * Puts controls side by side with a small gap.
 */
import { style } from '@vanilla-extract/css';

export const line = style({ display: 'flex', gap: 8 });
