import { style } from '@vanilla-extract/css';

/** Over the pages, at their upper end. */
export const bar = style({ zIndex: 4, insetBlockStart: 12 });
