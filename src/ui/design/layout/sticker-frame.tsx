/*
 * Lays a grid of stickers over some content. StickerFrame renders the content first and the grid
 * after it, both inside one element whose tag comes from useContentTag, and shares the content
 * type with everything inside through ContentModelContext. Each Sticker then wraps itself in a
 * cell of that grid and hands its position to the stylesheet as CSS variables, so no measuring is
 * done here.
 */
import {
  type ComponentPropsWithRef,
  cloneElement,
  createElement,
  type JSX,
  type ReactElement,
  type ReactNode,
  useMemo,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import { CellGrid, type CellName } from './cell-grid.tsx';
import { ContentModelContext, useContentTag } from './content-model.ts';
import * as styles from './sticker-frame.css.ts';

export interface StickerFrameProps extends ComponentPropsWithRef<'div'> {
  /** A `CellGrid` with the stickers, laid over the content. */
  division: ReactElement<{ className?: string }>;
  tagName?: keyof JSX.IntrinsicElements;
  children?: ReactNode;
}

/** Content with badges on it. */
export function StickerFrame({
  children,
  division,
  tagName,
  className,
  ...others
}: StickerFrameProps) {
  const { tag, contentType } = useContentTag(tagName);
  // A new object on each render would make every reader of the context render again, so it is kept
  // until the content type changes.
  const contentModel = useMemo(() => ({ permittedContentType: contentType }), [contentType]);
  // The tag is known only at run time, hence createElement. Cloning replaces the grid's className,
  // so the one it came with is joined in again.
  return createElement(
    tag,
    { ...others, className: joinClasses(styles.frame, className) },
    <ContentModelContext value={contentModel}>
      {children}
      {cloneElement(division, {
        className: joinClasses(division.props.className, styles.division),
      })}
    </ContentModelContext>,
  );
}
StickerFrame.displayName = 'StickerFrame';
// Sticker is a function declaration and therefore hoisted, so it can be attached before the place
// where it is written.
StickerFrame.Sticker = Sticker;

const horizontalPositions = { left: '0%', center: '50%', right: '100%' };
const verticalPositions = { top: '0%', center: '50%', bottom: '100%' };

/**
 * Taken from the keys of the table, so a position added there is accepted as a property too.
 */
type HorizontalPosition = keyof typeof horizontalPositions;
type VerticalPosition = keyof typeof verticalPositions;

export interface StickerProps extends ComponentPropsWithRef<'div'> {
  cell: CellName;
  /** Moves the whole cell, in parts of its size or in pixels. */
  cellOffsetX?: string;
  cellOffsetY?: string;
  /** The point of the cell that holds the sticker. */
  cellAlignX?: HorizontalPosition;
  cellAlignY?: VerticalPosition;
  /** The point of the sticker that is held: a keyword, a length or a percentage. */
  stickerAnchorX?: HorizontalPosition | (string & {});
  /**
   * The `string & {}` part admits any text without swallowing the keywords, which editors can
   * still suggest.
   */
  stickerAnchorY?: VerticalPosition | (string & {});
  stickerOffsetX?: string;
  stickerOffsetY?: string;
  /** As large as its content, however small the cell. */
  shouldDisplayToFit?: boolean;
}

function Sticker({
  cell,
  cellOffsetX = '0%',
  cellOffsetY = '0%',
  cellAlignX = 'center',
  cellAlignY = 'center',
  stickerAnchorX = 'center',
  stickerAnchorY = 'center',
  stickerOffsetX = '0px',
  stickerOffsetY = '0px',
  shouldDisplayToFit = false,
  className,
  style,
  ...others
}: StickerProps) {
  const { tag } = useContentTag();
  const variables = inlineVars({
    [styles.cellAlignX]: horizontalPositions[cellAlignX],
    [styles.cellAlignY]: verticalPositions[cellAlignY],
    [styles.stickerOffsetX]: stickerOffsetX,
    [styles.stickerOffsetY]: stickerOffsetY,
    [styles.stickerAnchorX]: positionOf(stickerAnchorX, horizontalPositions),
    [styles.stickerAnchorY]: positionOf(stickerAnchorY, verticalPositions),
  });
  // The cell offsets are set on the cell, the other variables on the sticker within it. They are
  // spread after the caller's style, which therefore cannot replace them.
  return (
    <CellGrid.Cell
      cell={cell}
      className={styles.cell}
      style={inlineVars({ [styles.cellOffsetX]: cellOffsetX, [styles.cellOffsetY]: cellOffsetY })}
    >
      {createElement(tag, {
        ...others,
        className: joinClasses(styles.sticker({ shouldDisplayToFit }), className),
        style: { ...style, ...variables },
      })}
    </CellGrid.Cell>
  );
}
Sticker.displayName = 'StickerFrame.Sticker';

/**
 * A keyword becomes its percentage and other text passes unchanged: "right" gives "100%", "12px"
 * stays "12px".
 */
function positionOf(anchor: string, keywords: Readonly<Record<string, string>>): string {
  return keywords[anchor] ?? anchor;
}
