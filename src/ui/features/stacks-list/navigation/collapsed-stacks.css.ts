import { style } from '@vanilla-extract/css';

/** As wide as in the open navigation. */
export const list = style({ width: 224 });
