import { style } from '@vanilla-extract/css';

export const footer = style({ display: 'flex', gap: 4, margin: '-12px 0 0 -8px' });
