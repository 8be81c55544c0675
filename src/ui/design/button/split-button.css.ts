/*
 * Lays two buttons in a row and squares the corners where they meet.
 */
import { style } from '@vanilla-extract/css';

export const splitButton = style({ display: 'inline-flex' });
export const main = style({ borderStartEndRadius: 0, borderEndEndRadius: 0 });
export const menuPart = style({ borderStartStartRadius: 0, borderEndStartRadius: 0 });
