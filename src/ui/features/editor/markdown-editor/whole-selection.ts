import { $isTableCellNode, $isTableNode, $isTableSelection } from '@lexical/table';
import {
  $createParagraphNode,
  $getRoot,
  $getSelection,
  $isElementNode,
  $isRangeSelection,
  type LexicalNode,
  type PointType,
} from 'lexical';

/**
 * Clears the document when all of it is selected, for what takes its place: that would get into the list, the code
 * or the cell that comes first.
 */
export function $clearIfAllSelected(): void {
  const root = $getRoot();
  const isTable = $isTableNode(root.getFirstChild());
  // The only paragraph gets other words, and stays what it is.
  if ((root.getChildrenSize() === 1 && !isTable) || !$isAllSelected()) return;
  const paragraph = $createParagraphNode();
  root.clear().append(paragraph);
  paragraph.select();
}

function $isAllSelected(): boolean {
  const selection = $getSelection();
  if ($isTableSelection(selection)) {
    const [table, ...others] = $getRoot().getChildren();
    if (!$isTableNode(table) || others.length > 0) return false;
    const cells = table
      .getChildren()
      .flatMap((row) => ($isElementNode(row) ? row.getChildren() : []));
    return selection.getNodes().filter($isTableCellNode).length === cells.length;
  }
  if (!$isRangeSelection(selection)) return false;
  const [start, end] = selection.getStartEndPoints();
  return (
    $isAtEdge(
      start,
      (node) => node.getPreviousSibling(),
      () => 0,
    ) && $isAtEdge(end, (node) => node.getNextSibling(), sizeOf)
  );
}

function $isAtEdge(
  point: PointType,
  getNeighbour: (node: LexicalNode) => LexicalNode | null,
  getOffset: (node: LexicalNode) => number,
): boolean {
  const node = point.getNode();
  return (
    point.offset === getOffset(node) &&
    ![node, ...node.getParents()].some((one) => getNeighbour(one))
  );
}

function sizeOf(node: LexicalNode): number {
  return $isElementNode(node) ? node.getChildrenSize() : node.getTextContentSize();
}
