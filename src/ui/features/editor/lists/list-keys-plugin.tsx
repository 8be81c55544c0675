import { $isListItemNode, $isListNode } from '@lexical/list';
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { $findMatchingParent, mergeRegister } from '@lexical/utils';
import {
  $getSelection,
  $isRangeSelection,
  COMMAND_PRIORITY_LOW,
  INDENT_CONTENT_COMMAND,
  KEY_TAB_COMMAND,
  OUTDENT_CONTENT_COMMAND,
  TextNode,
} from 'lexical';
import { useEffect } from 'react';

/** Tab puts an item below the one before it, and "[ ]" at the beginning of a list gives it boxes. */
export function ListKeysPlugin() {
  const [editor] = useLexicalComposerContext();
  useEffect(
    () =>
      mergeRegister(
        editor.registerCommand(
          KEY_TAB_COMMAND,
          (event) => {
            // Elsewhere, and where there is no way, the key leads out of the text.
            if (!$canMove(event.shiftKey)) return false;
            event.preventDefault();
            const command = event.shiftKey ? OUTDENT_CONTENT_COMMAND : INDENT_CONTENT_COMMAND;
            return editor.dispatchCommand(command, undefined);
          },
          COMMAND_PRIORITY_LOW,
        ),
        editor.registerNodeTransform(TextNode, $takeBox),
      ),
    [editor],
  );
  return null;
}

function $canMove(isOutwards: boolean): boolean {
  const selection = $getSelection();
  if (!$isRangeSelection(selection)) return false;
  const item = $findMatchingParent(selection.anchor.getNode(), $isListItemNode);
  if (!item) return false;
  return isOutwards ? item.getIndent() > 0 : item.getPreviousSibling() !== null;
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
