/*
 * Sets the area inline or as a block, and stretches its backdrop over the whole window.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';

export const area = recipe({
  base: { display: 'inline-block' },
  variants: {
    isBlock: { true: { display: 'block', lineHeight: 'normal' }, false: {} },
  },
});

/**
 * The doubled selector outweighs a single class, whichever rule comes later.
 */
export const backdrop = style({
  selectors: {
    // A layer is placed relatively by itself.
    '&&': { position: 'fixed', inset: 0 },
  },
});
