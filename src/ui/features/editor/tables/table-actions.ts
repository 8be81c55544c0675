/*
 * Carries out what the handles of a table ask for: adding, deleting and moving rows and columns.
 * The selection is first put into the given cell, because the library's functions for adding and
 * deleting work on the selection. Moves go by indices instead and rearrange the child nodes
 * directly. A lookup that fails during a move is logged and thrown, while missing widths for a new
 * row are only logged, as the row is already there.
 */
import {
  $deleteTableColumnAtSelection,
  $deleteTableRowAtSelection,
  $findTableNode,
  $insertTableColumnAtSelection,
  $insertTableRowAtSelection,
  $isTableCellNode,
  $isTableRowNode,
  type TableCellNode,
  type TableNode,
  type TableRowNode,
} from '@lexical/table';
import type { LexicalNode } from 'lexical';
import { tagged } from '#runtime/logging/logger.ts';

/** What the handles around a table ask for. The cell is the one that they stand at. */
export type TableAction =
  | { action: 'addColumn' | 'addRow'; order: 'before' | 'after' }
  | { action: 'moveColumn' | 'moveRow'; sourceIndex: number; targetIndex: number }
  | { action: 'deleteColumn' | 'deleteRow' };

const log = tagged('tableUtils');

export function $runTableAction(cell: TableCellNode, request: TableAction): void {
  cell.selectEnd();
  switch (request.action) {
    case 'addColumn':
      $insertTableColumnAtSelection(request.order === 'after');
      return;
    case 'addRow':
      $takeWidthsOfFirstRow($insertTableRowAtSelection(request.order === 'after'));
      return;
    case 'deleteColumn':
      $deleteTableColumnAtSelection();
      return;
    case 'deleteRow':
      $deleteTableRowAtSelection();
      return;
    case 'moveColumn':
    case 'moveRow': {
      const table = $findTableNode(cell);
      if (!table) {
        throw logged('Table not found when updating via moveRow or moveColumn action');
      }
      const kind = request.action === 'moveRow' ? 'row' : 'column';
      moveTableNodes(table, kind, request.sourceIndex, request.targetIndex);
      table.selectStart();
      return;
    }
    default:
      // The satisfies check stops compilation when an action is added to the type without a case
      // here.
      throw new Error(`Unknown table action: ${(request satisfies never as TableAction).action}`);
  }
}

/** Moves one row or column to the place of another. Changes nothing when it fails. */
export function moveTableNodes(
  table: TableNode,
  kind: 'row' | 'column',
  sourceIndex: number,
  targetIndex: number,
): void {
  if (sourceIndex === targetIndex) return;
  const rows = table.getChildren();
  if (kind === 'row') {
    if (!isWithin(rows, sourceIndex, targetIndex)) {
      throw logged('moveTableNodes: Invalid source or target row index');
    }
    const source = rows[sourceIndex];
    if (!$isTableRowNode(source)) throw logged('moveTableNodes: Invalid source row');
    $moveTo(source, rows[targetIndex], sourceIndex < targetIndex);
    return;
  }
  const [first] = rows;
  if (!$isTableRowNode(first)) throw logged('moveTableNodes: Invalid first row');
  // The first row stands for all when the column indices are checked; other rows may be shorter.
  if (!isWithin(first.getChildren(), sourceIndex, targetIndex)) {
    throw logged('moveTableNodes: Invalid source or target column index');
  }
  // All of them are looked at before the first one moves.
  const moves = rows.map((row) => {
    if (!$isTableRowNode(row)) throw logged('moveTableNodes: Invalid row');
    const cells = row.getChildren();
    const source = cells[sourceIndex];
    if (!$isTableCellNode(source)) throw logged('moveTableNodes: Invalid source cell');
    return { row, source, target: cells[targetIndex] };
  });
  for (const { row, source, target } of moves) {
    // A row too short to have the target index gets the cell at its end.
    if (target) $moveTo(source, target, sourceIndex < targetIndex);
    else row.append(source);
  }
}

/**
 * Going forward, the source must land behind the target to take its place: in A B C, moving 0 to 2
 * gives B C A, and moving 2 to 0 gives C A B.
 */
function $moveTo(
  source: TableRowNode | TableCellNode,
  target: LexicalNode | undefined,
  isForward: boolean,
): void {
  if (isForward) target?.insertAfter(source);
  else target?.insertBefore(source);
}

/** A new row looks like the others, also where somebody has set the widths of columns. */
function $takeWidthsOfFirstRow(row: TableRowNode | null): void {
  // The new row may itself be the topmost, so the first row other than it serves as the model.
  const first = row
    ?.getParent()
    ?.getChildren()
    .find((other) => $isTableRowNode(other) && !other.is(row));
  if (!row || !$isTableRowNode(first)) {
    log.errorRemoteNoPii('First row not found when adding row');
    return;
  }
  const cells = row.getChildren();
  first.getChildren().forEach((model, index) => {
    const cell = cells[index];
    if (!$isTableCellNode(model)) {
      log.errorRemoteNoPii('First row contains non-cell children');
    } else if ($isTableCellNode(cell)) {
      // A model without a width passes on undefined, which leaves the new cell without one too.
      cell.setWidth(model.getWidth());
    }
  });
}

/**
 * With three children, 0 to 2 pass, while -1 and 3 fail.
 */
function isWithin(children: readonly unknown[], ...indices: number[]): boolean {
  return indices.every((index) => index in children);
}

/**
 * Returns the error instead of throwing it, so that the throw at the caller narrows the types
 * after it.
 */
function logged(message: string): Error {
  log.errorRemoteNoPii(message);
  return new Error(message);
}
