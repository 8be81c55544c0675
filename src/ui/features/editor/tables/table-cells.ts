/*
 * Finds a table cell from the current selection or from a table key with two indices, giving
 * undefined where there is none.
 */
import {
  $findCellNode,
  $findTableNode,
  $isTableNode,
  $isTableRowNode,
  $isTableSelection,
  type TableCellNode,
} from '@lexical/table';
import { $getNodeByKey, $getSelection, $isRangeSelection } from 'lexical';

/** The cell in which the selection begins. */
export function $selectedCell(): TableCellNode | undefined {
  const selection = $getSelection();
  const hasAnchor = $isRangeSelection(selection) || $isTableSelection(selection);
  // The anchor is where the user began selecting, which in a backward selection is its later end.
  const cell = hasAnchor ? $findCellNode(selection.anchor.getNode()) : null;
  return cell && $findTableNode(cell) ? cell : undefined;
}

/** As long as the table and the place are there. */
export function $cellAt(tableKey: string, row: number, column: number): TableCellNode | undefined {
  // A key can outlive its table, so each step checks what it got.
  const table = $getNodeByKey(tableKey);
  const line = $isTableNode(table) ? table.getChildAtIndex(row) : undefined;
  const cell = $isTableRowNode(line) ? line.getChildAtIndex(column) : undefined;
  return (cell && $findCellNode(cell)) ?? undefined;
}
