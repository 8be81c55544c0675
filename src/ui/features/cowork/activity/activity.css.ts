/*
 * Cuts an activity's title after two lines and sets its details as a separate block.
 */
import { style } from '@vanilla-extract/css';
import { cutText } from '#ui/design/tokens/row-texts.ts';

export const title = style({
  display: '-webkit-box',
  overflow: 'hidden',
  overflowWrap: 'anywhere',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 2,
});

export const detail = style({ ...cutText, display: 'block' });
