import { createVar, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { fieldText } from './field-look.css.ts';

const { Radius } = designTokens;

export const wrapper = style({ position: 'relative', width: '100%' });

export const textArea = recipe({
  base: {
    display: 'block',
    width: '100%',
    // With the borders 13 px, which a cap of rows counts as well.
    padding: '6px 8px 5px',
    resize: 'none',
    borderRadius: Radius.Small,
  },
  variants: {
    size: fieldText,
    // Where the browser can do it, the element grows with its text by itself.
    hasFieldSizing: { true: { fieldSizing: 'content' }, false: {} },
  },
});

/** How many rows a text may fill before it scrolls. */
export const rows = createVar();

export const maxRows = style({ maxHeight: `calc(${rows} * 1lh + 13px)`, overflowY: 'auto' });

/** Looks like the text area and says how high its text is. */
export const measure = style({
  position: 'absolute',
  insetBlockStart: 0,
  insetInlineStart: 0,
  height: 'auto',
  minHeight: 0,
  overflow: 'hidden',
  visibility: 'hidden',
  pointerEvents: 'none',
});
