import { style } from '@vanilla-extract/css';
import { cutText, detailText } from '#ui/design/tokens/row-texts.ts';

/** The part of a row that gives way. */
export const cut = style({
  ...cutText,
});

/** Where an item comes from, and who has added it. */
export const facts = style({
  display: 'flex',
  alignItems: 'center',
  gap: 5,
  minWidth: 0,
  height: 18,
  ...detailText,
  whiteSpace: 'nowrap',
});
