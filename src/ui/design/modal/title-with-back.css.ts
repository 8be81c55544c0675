import { style } from '@vanilla-extract/css';

export const title = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  // A long name without blanks would make the dialog scroll sideways.
  overflowWrap: 'anywhere',
});

/** The button's sign stands above the beginning of the texts below. */
export const back = style({ margin: '-6px 0 -6px -8px' });
