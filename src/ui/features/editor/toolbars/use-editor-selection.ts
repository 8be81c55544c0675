import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { $findTableNode } from '@lexical/table';
import { mergeRegister } from '@lexical/utils';
import {
  $getSelection,
  $isRangeSelection,
  BLUR_COMMAND,
  COMMAND_PRIORITY_LOW,
  FOCUS_COMMAND,
} from 'lexical';
import { useEffect, useState } from 'react';
import { useEditorReading } from './use-editor-reading.ts';

export interface EditorSelection {
  /** Empty while nothing is selected. */
  selectedText: string;
  isInTable: boolean;
}

const none: EditorSelection = { selectedText: '', isInTable: false };

/** What is selected in the editor, also while the keyboard is in a toolbar. */
export function useEditorSelection(): EditorSelection {
  return useEditorReading($readSelection, none);
}

function $readSelection(): EditorSelection {
  const selection = $getSelection();
  if (!$isRangeSelection(selection)) return none;
  return {
    selectedText: selection.isCollapsed() ? '' : selection.getTextContent(),
    isInTable: $findTableNode(selection.anchor.getNode()) !== null,
  };
}

/** Milliseconds in which the user may come back. */
const graceMs = 1000;

/**
 * Whether the toolbars are wanted: from the moment that the editor gets the keyboard. The one at the
 * selection goes when the keyboard has been elsewhere for a while.
 */
export function useAreToolbarsShown(selectionBar: { current: HTMLElement | null }): boolean {
  const [editor] = useLexicalComposerContext();
  const [isShown, setIsShown] = useState(
    // Who had the keyboard there before an answer came has it still, and no event tells.
    () => editor.getRootElement()?.contains(document.activeElement) ?? false,
  );
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const hideLater = () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        if (selectionBar.current?.contains(document.activeElement)) hideLater();
        else if (selectionBar.current) setIsShown(false);
      }, graceMs);
      return false;
    };
    const show = () => {
      clearTimeout(timer);
      setIsShown(true);
      return false;
    };
    const unregister = mergeRegister(
      editor.registerCommand(FOCUS_COMMAND, show, COMMAND_PRIORITY_LOW),
      editor.registerCommand(BLUR_COMMAND, hideLater, COMMAND_PRIORITY_LOW),
    );
    return () => {
      clearTimeout(timer);
      unregister();
    };
  }, [editor, selectionBar]);
  return isShown;
}
