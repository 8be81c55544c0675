/*
 * Gives a box its height through a pseudo-element in the flow, while the first child is laid over
 * the whole area. Ratio, fit and limits arrive as variables, each with a fallback where it is
 * used.
 */
import { createVar, fallbackVar, globalStyle } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';

export const ratio = createVar();
export const objectFit = createVar();
export const minHeight = createVar();
export const maxHeight = createVar();

/**
 * As a padding this percentage is measured against the width: a ratio of 2 gives 50%, so a box 400
 * pixels wide becomes 200 high.
 */
const height = `calc(100% / ${fallbackVar(ratio, '1')})`;

export const aspectRatio = recipe({
  base: {
    position: 'relative',
    '::before': {
      content: '""',
      display: 'block',
      width: '100%',
      aspectRatio: `calc(${fallbackVar(ratio, '1')})`,
    },
  },
  variants: {
    objectFit: { true: {}, false: {} },
    minOrMaxHeight: {
      // An aspect ratio knows no limits, a padding does.
      true: {
        '::before': {
          aspectRatio: 'auto',
          paddingBottom: `clamp(${fallbackVar(minHeight, '1px')}, ${height}, ${fallbackVar(maxHeight, '100vh')})`,
        },
      },
      false: {},
    },
  },
});

const { base, variants } = aspectRatio.classNames;

globalStyle(`.${base} > img`, { height: 'auto' });
// Out of the flow, the child cannot stretch the box. For an image in first place this height wins
// over the one above by its higher specificity.
globalStyle(`.${base} > :first-child`, {
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
});
globalStyle(`.${variants.objectFit.true} > *`, {
  objectFit: fallbackVar(objectFit, 'cover'),
  backgroundSize: fallbackVar(objectFit, 'cover'),
});
