/*
 * Stops the body from scrolling; the wrapper gets no box of its own.
 */
import { style } from '@vanilla-extract/css';

export const lockedPage = style({ overflow: 'hidden' });

export const inside = style({ display: 'contents' });
