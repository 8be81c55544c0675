/*
 * Lets the chips wrap onto further lines, with even gaps.
 */
import { style } from '@vanilla-extract/css';

export const actions = style({ display: 'flex', flexWrap: 'wrap', gap: 4, marginTop: 6 });
