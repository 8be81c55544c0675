import { $isCodeNode } from '@lexical/code';
import { $isListItemNode, $isListNode, ListNode } from '@lexical/list';
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { $isTableNode } from '@lexical/table';
import { $findMatchingParent, mergeRegister } from '@lexical/utils';
import {
  $getRoot,
  $getSelection,
  $isRangeSelection,
  COMMAND_PRIORITY_CRITICAL,
  COMMAND_PRIORITY_LOW,
  CONTROLLED_TEXT_INSERTION_COMMAND,
  INDENT_CONTENT_COMMAND,
  INSERT_TAB_COMMAND,
  KEY_ARROW_LEFT_COMMAND,
  KEY_ARROW_RIGHT_COMMAND,
  KEY_TAB_COMMAND,
  type LexicalCommand,
  OUTDENT_CONTENT_COMMAND,
  TextNode,
} from 'lexical';
import { useEffect } from 'react';
import { $showNumbers } from '../lists/own-numbers.ts';
import { $selectedCell } from '../tables/table-cells.ts';
import { $clearIfAllSelected } from './whole-selection.ts';

/**
 * Tab puts an item of a list below the one before it, and indents code. "[ ]" at the beginning of a list gives
 * it boxes.
 */
export function WritingKeysPlugin() {
  const [editor] = useLexicalComposerContext();
  useEffect(
    () =>
      mergeRegister(
        editor.registerCommand(
          KEY_TAB_COMMAND,
          (event) => {
            const command = $findTabCommand(event.shiftKey);
            if (!command) return false;
            event.preventDefault();
            return editor.dispatchCommand(command, undefined);
          },
          COMMAND_PRIORITY_LOW,
        ),
        ...[KEY_ARROW_LEFT_COMMAND, KEY_ARROW_RIGHT_COMMAND].map((command) =>
          // Tables would leave the cell, and take the key from the browser.
          editor.registerCommand(command, $isEndingSelectionInCell, COMMAND_PRIORITY_CRITICAL),
        ),
        editor.registerCommand(
          CONTROLLED_TEXT_INSERTION_COMMAND,
          () => {
            // The words would get into the first cell.
            if ($isTableNode($getRoot().getFirstChild())) $clearIfAllSelected();
            return false;
          },
          COMMAND_PRIORITY_CRITICAL,
        ),
        editor.registerNodeTransform(TextNode, $takeBox),
        editor.registerNodeTransform(ListNode, $showNumbers),
      ),
    [editor],
  );
  return null;
}

/** Undefined where the key leads out of the text: to the toolbar of selected words, and wherever it has nothing to do. */
function $findTabCommand(isOutwards: boolean): LexicalCommand<void> | undefined {
  const selection = $getSelection();
  if (!$isRangeSelection(selection)) return undefined;
  const node = selection.anchor.getNode();
  if ($findMatchingParent(node, $isCodeNode)) {
    // The tab would take the place of what is selected.
    return isOutwards || !selection.isCollapsed() ? undefined : INSERT_TAB_COMMAND;
  }
  const item = $findMatchingParent(node, $isListItemNode);
  // Whoever has selected some words wants to do something with them, and the toolbar for it comes next.
  const isWithinItem = item?.is($findMatchingParent(selection.focus.getNode(), $isListItemNode));
  if (isWithinItem && !selection.isCollapsed()) return undefined;
  if (isOutwards) return item?.getIndent() ? OUTDENT_CONTENT_COMMAND : undefined;
  return item?.getPreviousSibling() ? INDENT_CONTENT_COMMAND : undefined;
}

function $isEndingSelectionInCell(event: KeyboardEvent): boolean {
  const selection = $getSelection();
  const hasModifier = event.shiftKey || event.ctrlKey || event.altKey || event.metaKey;
  return (
    $isRangeSelection(selection) &&
    !selection.isCollapsed() &&
    !hasModifier &&
    $selectedCell() !== undefined
  );
}

/** By now the dash before it has made a list. */
function $takeBox(text: TextNode): void {
  const item = text.getParent();
  const list = item?.getParent();
  if (!$isListItemNode(item) || !$isListNode(list) || !text.is(item.getFirstChild())) return;
  if (list.getListType() !== 'bullet' || list.getChildrenSize() > 1) return;
  const [sign, mark] = /^\[([ x])\] /i.exec(text.getTextContent()) ?? [];
  if (!sign) return;
  list.setListType('check');
  item.setChecked(mark !== ' ');
  text.setTextContent(text.getTextContent().slice(sign.length)).select(0, 0);
}
