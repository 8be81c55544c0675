import { style } from '@vanilla-extract/css';
import { pageEdge } from './page-edge.ts';

export const results = style({ padding: `12px ${pageEdge}px 24px` });
