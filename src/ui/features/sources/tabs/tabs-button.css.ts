import { style } from '@vanilla-extract/css';

export const search = style({ padding: '4px 8px' });
