import { style } from '@vanilla-extract/css';

/** Grows with its chips; the menu of permissions stays at the end of the first line. */
export const field = style({ height: 'auto', minHeight: 40, alignItems: 'center' });
