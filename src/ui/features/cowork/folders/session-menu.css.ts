/*
 * Makes the name a block, since inline text can't be cut.
 */
import { style } from '@vanilla-extract/css';
import { cutText } from '#ui/design/tokens/row-texts.ts';

export const name = style({ ...cutText, display: 'block' });
