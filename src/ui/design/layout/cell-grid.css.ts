/*
 * Places elements in a grid by name: a template in `grids` names the areas, and a class in `cells`
 * puts an element into one.
 */
import { style, styleVariants } from '@vanilla-extract/css';

export const grid = style({ display: 'grid' });

/**
 * The minimum of 0 keeps the thirds equal; a plain `1fr` would let wide content stretch its track.
 */
export const grids = styleVariants({
  nineSlice: {
    gridTemplateColumns: 'repeat(3, minmax(0, 1fr))',
    gridTemplateRows: 'repeat(3, minmax(0, 1fr))',
    gridTemplateAreas: `
      "top-left top top-right"
      "left center right"
      "bottom-left bottom bottom-right"
    `,
  },
});

export const cells = styleVariants({
  'top-left': { gridArea: 'top-left' },
  top: { gridArea: 'top' },
  'top-right': { gridArea: 'top-right' },
  left: { gridArea: 'left' },
  center: { gridArea: 'center' },
  right: { gridArea: 'right' },
  'bottom-left': { gridArea: 'bottom-left' },
  bottom: { gridArea: 'bottom' },
  'bottom-right': { gridArea: 'bottom-right' },
});
