/*
 * Sets the upload area's width and its least height.
 */
import { style } from '@vanilla-extract/css';

export const area = style({ boxSizing: 'border-box', width: 308, minHeight: 200 });
