import { style } from '@vanilla-extract/css';

/** A line of its own, above the controls. */
export const attached = style({
  flexBasis: '100%',
  margin: '-12px 0 4px -4px',
  selectors: { '&:not(:has(button))': { display: 'none' } },
});

export const buttonToCome = style({ width: 32 });
