/*
 * Draws a grid and its cells as `div`, or as `span` where the surrounding content model permits
 * only inline elements. The grid picks a template, and each cell picks an area of it by name, so a
 * cell must be a direct child of the grid.
 */
import { type ComponentPropsWithRef, createElement } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './cell-grid.css.ts';
import { useContentTag } from './content-model.ts';

export type CellName = keyof typeof styles.cells;

export interface CellGridProps extends ComponentPropsWithRef<'div'> {
  /** "nineSlice": three rows of three equal cells. */
  grid: keyof typeof styles.grids;
}

/** A grid with named cells. */
export function CellGrid({ grid, className, ...others }: CellGridProps) {
  // No tag is requested, so the context alone decides and this can't throw.
  const { tag } = useContentTag();
  return createElement(tag, {
    ...others,
    className: joinClasses(styles.grid, styles.grids[grid], className),
  });
}
CellGrid.displayName = 'CellGrid';
CellGrid.Cell = Cell;

export interface CellProps extends ComponentPropsWithRef<'div'> {
  cell: CellName;
}

function Cell({ cell, className, ...others }: CellProps) {
  const { tag } = useContentTag();
  return createElement(tag, { ...others, className: joinClasses(styles.cells[cell], className) });
}
Cell.displayName = 'CellGrid.Cell';
