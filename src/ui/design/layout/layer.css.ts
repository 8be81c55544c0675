/*
 * Positions a layer; both variants let the `z-index` of `Layer` take effect.
 */
import { recipe } from '@vanilla-extract/recipes';

export const layer = recipe({
  variants: {
    position: {
      relative: { position: 'relative' },
      absolute: { position: 'absolute' },
    },
  },
  defaultVariants: { position: 'relative' },
});
