import { $isListItemNode } from '@lexical/list';
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { $isHeadingNode } from '@lexical/rich-text';
import { $findMatchingParent, mergeRegister } from '@lexical/utils';
import { deepEqual } from 'fast-equals';
import {
  $getSelection,
  $isRangeSelection,
  COMMAND_PRIORITY_LOW,
  SELECTION_CHANGE_COMMAND,
} from 'lexical';
import { startTransition, useEffect, useState } from 'react';

export interface FormatState {
  isBold: boolean;
  isItalic: boolean;
  isUnderline: boolean;
  isStrikethrough: boolean;
  isListItem: boolean;
  /** 0 outside headings. */
  headingLevel: number;
}

const plain: FormatState = {
  isBold: false,
  isItalic: false,
  isUnderline: false,
  isStrikethrough: false,
  isListItem: false,
  headingLevel: 0,
};

/** How the selected text is formatted, or the text that would be written now. */
export function useFormatState(): FormatState {
  const [editor] = useLexicalComposerContext();
  const [state, setState] = useState(plain);
  useEffect(() => {
    let known = plain;
    const read = () => {
      const next = editor.getEditorState().read($readFormat);
      if (next && !deepEqual(known, next)) {
        known = next;
        // Buttons follow the text, which shows first.
        startTransition(() => setState(next));
      }
      return false;
    };
    read();
    return mergeRegister(
      editor.registerUpdateListener(read),
      editor.registerCommand(SELECTION_CHANGE_COMMAND, read, COMMAND_PRIORITY_LOW),
    );
  }, [editor]);
  return state;
}

function $readFormat(): FormatState | undefined {
  const selection = $getSelection();
  if (!$isRangeSelection(selection)) return undefined;
  const anchor = selection.anchor.getNode();
  const heading = $findMatchingParent(anchor, $isHeadingNode);
  return {
    isBold: selection.hasFormat('bold'),
    isItalic: selection.hasFormat('italic'),
    isUnderline: selection.hasFormat('underline'),
    isStrikethrough: selection.hasFormat('strikethrough'),
    isListItem: $findMatchingParent(anchor, $isListItemNode) !== null,
    headingLevel: Number(heading?.getTag().slice(1) ?? 0),
  };
}
