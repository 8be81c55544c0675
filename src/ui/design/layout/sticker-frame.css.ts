import { createVar, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';

export const cellOffsetX = createVar();
export const cellOffsetY = createVar();
export const cellAlignX = createVar();
export const cellAlignY = createVar();
export const stickerOffsetX = createVar();
export const stickerOffsetY = createVar();
export const stickerAnchorX = createVar();
export const stickerAnchorY = createVar();

export const frame = style({ position: 'relative', display: 'inline-block' });

/** Over the content, and out of the pointer's way: only the stickers take it. */
export const division = style({ position: 'absolute', inset: 0, pointerEvents: 'none' });

export const cell = style({
  position: 'relative',
  display: 'block',
  translate: `${cellOffsetX} ${cellOffsetY}`,
});

/** Puts the sticker's anchor on the aligned point of its cell. */
export const sticker = recipe({
  base: {
    position: 'absolute',
    display: 'block',
    left: cellAlignX,
    top: cellAlignY,
    pointerEvents: 'auto',
    translate: `calc(${stickerOffsetX} - ${stickerAnchorX}) calc(${stickerOffsetY} - ${stickerAnchorY})`,
  },
  variants: {
    shouldDisplayToFit: {
      // As large as its own content, however small the cell.
      true: { width: 'max-content', height: 'max-content' },
      false: {},
    },
  },
});
