/*
 * Stacks the parts of the password form, 12 pixels apart.
 */
import { style } from '@vanilla-extract/css';

export const form = style({ display: 'grid', gap: 12 });
