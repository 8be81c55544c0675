import {
  $computeTableMap,
  $findTableNode,
  $isTableCellNode,
  type TableCellNode,
  type TableMapValueType,
} from '@lexical/table';
import { $getNearestNodeFromDOMNode, type LexicalEditor, SKIP_SCROLL_INTO_VIEW_TAG } from 'lexical';

/** Pixels. */
const leastColumnWidth = 64;

/**
 * Makes the column of a cell wider, or narrower by a negative change. From then on every cell of the table
 * has its own width, so that the other columns stay as they are.
 *
 * @param change in pixels.
 */
export function applyColumnResize(
  editor: LexicalEditor,
  cellElement: HTMLElement,
  change: number,
): void {
  editor.update(
    () => {
      const target = $getNearestNodeFromDOMNode(cellElement);
      if (!$isTableCellNode(target)) {
        throw new Error('TableCellResizer: Table cell node not found.');
      }
      const table = $findTableNode(target);
      if (!table) throw new Error('TableCellResizer: Table element not found.');
      const [map, { startColumn: column }] = $computeTableMap(table, target, target);
      if (column < 0) throw new Error('TableCellResizer: Table column not found.');

      const resized = new Set<TableCellNode>();
      map.forEach((slots, row) => {
        const slot = slots[column];
        const width = slot && endsAt(slots, column) && slot.startRow === row && widthOf(slot.cell);
        if (!width) return;
        slot.cell.setWidth(Math.max(width + change, leastColumnWidth));
        resized.add(slot.cell);
      });
      if (resized.size === 0) throw new Error('TableCellResizer: No cell to resize.');
      for (const { cell } of map.flat()) {
        const width = !resized.has(cell) && cell.getWidth() === undefined && widthOf(cell);
        if (width) cell.setWidth(Math.max(width, leastColumnWidth));
      }
    },
    { tag: SKIP_SCROLL_INTO_VIEW_TAG },
  );

  function widthOf(cell: TableCellNode): number | undefined {
    return cell.getWidth() ?? editor.getElementByKey(cell.getKey())?.getBoundingClientRect().width;
  }
}

/** A cell over several columns is as wide as all of them: only its last one makes it wider. */
function endsAt(slots: readonly TableMapValueType[], column: number): boolean {
  return slots[column + 1]?.cell !== slots[column]?.cell;
}
