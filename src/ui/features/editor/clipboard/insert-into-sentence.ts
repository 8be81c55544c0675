import { $isListItemNode, $isListNode } from '@lexical/list';
import { $isTableCellNode, $isTableNode, $isTableRowNode, type TableRowNode } from '@lexical/table';
import { $findMatchingParent } from '@lexical/utils';
import {
  $createLineBreakNode,
  $createParagraphNode,
  $createTextNode,
  $getSelection,
  $isElementNode,
  $isRangeSelection,
  type ElementNode,
  type LexicalNode,
} from 'lexical';

/**
 * Puts the words of a single item or cell where the caret is. With its list or table it would tear the sentence
 * around it apart. Gives false when there is more than that, or no sentence.
 */
export function $insertIntoSentence(nodes: readonly LexicalNode[]): boolean {
  const selection = $getSelection();
  if (!$isRangeSelection(selection)) return false;
  const block = $findMatchingParent(selection.anchor.getNode(), $isBlock);
  if (!block || block.getTextContentSize() === 0) return false;
  const words = $findOnlyWords(nodes);
  if (!words) return false;
  selection.insertNodes(words);
  return true;
}

/**
 * Leaves an empty paragraph below a table that comes last, with the caret in it: what is written next would get into
 * the last cell.
 */
export function $insertWithEnd(nodes: readonly LexicalNode[]): boolean {
  const selection = $getSelection();
  if (!$isRangeSelection(selection) || !$isTableNode(nodes.at(-1))) return false;
  if ($findMatchingParent(selection.anchor.getNode(), $isTableNode)) return false;
  selection.insertNodes([...nodes, $createParagraphNode()]);
  return true;
}

/**
 * Texts with tables come into a cell as texts: the library takes a table alone into the cells there, and nothing of
 * what has one among others.
 */
export function $insertIntoCell(nodes: readonly LexicalNode[]): boolean {
  const selection = $getSelection();
  if (!$isRangeSelection(selection) || !nodes.some($isTableNode)) return false;
  if (!$findMatchingParent(selection.anchor.getNode(), $isTableCellNode)) return false;
  if (nodes.every((node) => $isTableNode(node) || !node.getTextContent().trim())) return false;
  selection.insertNodes(
    nodes.flatMap((node) =>
      $isTableNode(node) ? node.getChildren().filter($isTableRowNode).map($toLine) : node,
    ),
  );
  return true;
}

function $toLine(row: TableRowNode): LexicalNode {
  const cells = row.getChildren().map((cell) => cell.getTextContent().trim());
  return $createParagraphNode().append($createTextNode(cells.join(' ')));
}

function $isBlock(node: LexicalNode): node is ElementNode {
  return $isElementNode(node) && !node.isInline();
}

function $findOnlyWords(nodes: readonly LexicalNode[]): LexicalNode[] | undefined {
  const [only] = nodes.filter((node) => !$isBlock(node) || !node.isEmpty());
  const isAlone = nodes.every((node) => node === only || node.getTextContent().trim() === '');
  if (!only || !isAlone) return undefined;
  if ($isListNode(only)) {
    const [item] = only.getChildrenSize() === 1 ? only.getChildren() : [];
    return $isListItemNode(item) && !item.getChildren().some($isBlock)
      ? item.getChildren()
      : undefined;
  }
  if (!$isTableNode(only) || only.getChildrenSize() !== 1) return undefined;
  const row = only.getFirstChild();
  const cell = $isTableRowNode(row) && row.getChildrenSize() === 1 ? row.getFirstChild() : null;
  if (!$isTableCellNode(cell)) return undefined;
  return cell
    .getChildren()
    .flatMap((part, place) => [
      ...(place > 0 ? [$createLineBreakNode()] : []),
      ...($isBlock(part) ? part.getChildren() : [part]),
    ]);
}
