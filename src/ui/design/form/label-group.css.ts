/*
 * Lets the accessory keep its width when the texts need room.
 */
import { style } from '@vanilla-extract/css';

export const leftAccessory = style({ display: 'flex', flexShrink: 0 });
