/*
 * Lays out names and values in two equal columns; long values wrap.
 */
import { style } from '@vanilla-extract/css';

export const flags = style({ margin: '4px 0' });
export const flag = style({ display: 'grid', gridTemplateColumns: '1fr 1fr', gap: 8 });
export const value = style({ margin: 0, overflowWrap: 'anywhere' });
