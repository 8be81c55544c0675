import { style } from '@vanilla-extract/css';

export const foot = style({ display: 'flex', alignItems: 'center', flex: 1, gap: 8 });

export const spring = style({ flex: 1 });
