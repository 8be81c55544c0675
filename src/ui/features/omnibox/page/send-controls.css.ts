/*
 * Spaces the key hint and keeps the labelled send button at least 94 pixels wide.
 */
import { style } from '@vanilla-extract/css';

export const key = style({ marginRight: 4 });

export const labelled = style({ minWidth: 94, justifyContent: 'center' });
