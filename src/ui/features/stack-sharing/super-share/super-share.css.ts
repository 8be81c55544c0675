/*
 * Sets the spinner and its message side by side, centred.
 */
import { style } from '@vanilla-extract/css';

export const pending = style({ display: 'flex', alignItems: 'center', gap: 8 });
