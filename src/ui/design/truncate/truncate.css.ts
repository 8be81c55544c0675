import { createVar, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';

export const lineCount = createVar();

export const truncate = style({
  display: 'flex',
  minWidth: 0,
  overflow: 'hidden',
  selectors: {
    // A button's single line is as high as its text, which would cut the letters that reach below.
    '[data-tvm-button-content] &': { lineHeight: 'normal' },
  },
});

export const text = recipe({
  base: { minWidth: 0 },
  variants: {
    line: {
      single: { whiteSpace: 'nowrap' },
      multiple: {
        display: '-webkit-box',
        WebkitBoxOrient: 'vertical',
        WebkitLineClamp: lineCount,
        overflowWrap: 'anywhere',
      },
    },
    tail: {
      true: { overflow: 'hidden', textOverflow: 'ellipsis' },
      false: { overflow: 'visible' },
    },
    hidden: { true: { visibility: 'hidden' }, false: {} },
  },
  compoundVariants: [
    // The line clamp cuts whatever the place of the ellipsis.
    { variants: { line: 'multiple', tail: false }, style: { overflow: 'hidden' } },
  ],
});
