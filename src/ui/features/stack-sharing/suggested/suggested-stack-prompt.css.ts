/*
 * Lays the prompt's text and buttons out in one centred line.
 */
import { style } from '@vanilla-extract/css';

export const prompt = style({ display: 'inline-flex', alignItems: 'center', gap: 8 });
