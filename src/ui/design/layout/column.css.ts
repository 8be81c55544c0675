import { createVar, globalStyle, style } from '@vanilla-extract/css';
import { createGapTable } from './responsive-styles.ts';

const gap = createVar();

/** Starts without a gap of its own, or it would take that of a column around it. */
export const column = style({ vars: { [gap]: '0px' } });

// Margins, as a column is no flex box unless it is asked to be one.
globalStyle(`${column} > * + *`, { marginTop: gap });

export const columnGaps = createGapTable(gap);
