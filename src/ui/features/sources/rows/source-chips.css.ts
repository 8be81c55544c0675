/*
 * Limits a chip's width and spaces its icon.
 */
import { style } from '@vanilla-extract/css';

export const chip = style({ maxWidth: 'min(240px, 100%)' });

/**
 * The doubled class outweighs single-class styles of the chip's own.
 */
export const icon = style({ selectors: { '&&': { display: 'flex', marginInlineEnd: 6 } } });
