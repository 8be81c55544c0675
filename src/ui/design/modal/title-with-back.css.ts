import { style } from '@vanilla-extract/css';

export const title = style({ display: 'flex', alignItems: 'center', gap: 4 });

/** The button's sign stands above the beginning of the texts below. */
export const back = style({ margin: '-6px 0 -6px -8px' });
