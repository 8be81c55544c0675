import { style } from '@vanilla-extract/css';

export const footer = style({ display: 'flex', gap: 4, margin: '0 0 12px -8px' });
