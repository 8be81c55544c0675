import { globalStyle, style } from '@vanilla-extract/css';

import { selectionTint } from '#ui/design/tokens/tints.ts';

/** With room for the handles, so that nothing moves when they come. */
export const frame = style({ position: 'relative', margin: '20px 0' });

/** Wide tables scroll by themselves. */
export const scroller = style({ overflowX: 'auto' });

/** Over the table, which is reached through it. Handles stand around its edges. */
export const controls = style({
  position: 'absolute',
  inset: 0,
  pointerEvents: 'none',
  userSelect: 'none',
});

export const table = style({});
const inFrame = `${frame} ${table}`;
globalStyle(inFrame, {
  display: 'table',
  width: '100%',
  maxWidth: 'none',
  margin: 0,
  overflow: 'visible',
  // The library lets words end anywhere: narrow columns would cut them into letters.
  wordBreak: 'normal',
});
globalStyle(`${inFrame} a`, { wordBreak: 'break-word' });
// Where the user has set widths, they hold.
globalStyle(`${inFrame}:has(> tbody > tr > [style*="width"], > tr > [style*="width"])`, {
  width: 'auto',
});
globalStyle(`${inFrame} :is(th, td)`, { boxSizing: 'border-box', maxWidth: 'none' });

export const selectedCell = style({ backgroundColor: selectionTint });
/** The colour of the cells stands in for the marked text. */
export const selection = style({});
globalStyle(`${selection} ::selection`, { backgroundColor: 'transparent' });
