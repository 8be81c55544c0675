/*
 * Makes the wrapper a positioning context for actions laid over a card.
 */
import { style } from '@vanilla-extract/css';

export const card = style({ position: 'relative', display: 'grid', minWidth: 0 });
