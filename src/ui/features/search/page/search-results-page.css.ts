import { style } from '@vanilla-extract/css';

/** Everything that is read begins 32 px from the edge; what is filled or hovered begins 12 px before. */
const edge = 20;

export const page = style({ padding: `12px ${edge}px 24px` });
