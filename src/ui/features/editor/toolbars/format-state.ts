/*
 * Reads from the editor's selection which formats apply there, so that buttons can show them and
 * decide what to do. useFormatState passes $readFormat to useEditorReading, and the reading is
 * undefined for anything but a range selection.
 */
import { $isListItemNode } from '@lexical/list';
import { $isHeadingNode } from '@lexical/rich-text';
import { $findMatchingParent } from '@lexical/utils';
import { $getSelection, $isRangeSelection } from 'lexical';
import { useEditorReading } from './use-editor-reading.ts';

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
  return useEditorReading($readFormat, plain);
}

function $readFormat(): FormatState | undefined {
  const selection = $getSelection();
  if (!$isRangeSelection(selection)) return undefined;
  // Headings and lists are judged by the anchor alone, where the selection began: dragged from an
  // h2 into a paragraph, it reads as level 2, the number cut from the tag.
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
