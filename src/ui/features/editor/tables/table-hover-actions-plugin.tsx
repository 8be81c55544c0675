import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { useLexicalEditable } from '@lexical/react/useLexicalEditable';
import { $findTableNode } from '@lexical/table';
import type { LexicalEditor } from 'lexical';
import { startTransition, useEffect, useMemo, useState } from 'react';
import { createPortal } from 'react-dom';
import { findTableElements } from './framed-table-node.ts';
import { $selectedCell } from './table-cells.ts';
import { TableHandles } from './table-handles.tsx';

/** Around the table that the user is in: handles that add, move and delete its rows and columns. */
export function TableHoverActionsPlugin() {
  const [editor] = useLexicalComposerContext();
  const isEditable = useLexicalEditable();
  const place = useSelectedPlace(editor, isEditable);
  const [key, column, row] = place?.split(' ') ?? [];
  const elements = useMemo(
    () => (key ? findTableElements(editor.getElementByKey(key)) : undefined),
    [editor, key],
  );
  if (!key || !elements) return null;
  return createPortal(
    <TableHandles
      key={key}
      editor={editor}
      tableKey={key}
      elements={elements}
      column={Number(column)}
      row={Number(row)}
    />,
    elements.controls,
  );
}

/** The key of the table, the column and the row. As one text, because most of what is written changes none. */
function useSelectedPlace(editor: LexicalEditor, isEditable: boolean): string | undefined {
  const [place, setPlace] = useState<string>();
  useEffect(() => {
    const read = () => {
      const next = isEditable ? editor.getEditorState().read($findSelectedPlace) : undefined;
      // What is written shows first.
      startTransition(() => setPlace(next));
    };
    read();
    return editor.registerUpdateListener(read);
  }, [editor, isEditable]);
  return place;
}

function $findSelectedPlace(): string | undefined {
  const cell = $selectedCell();
  const table = cell && $findTableNode(cell);
  if (!table) return undefined;
  const row = cell.getParent();
  return [table.getKey(), cell.getIndexWithinParent(), row?.getIndexWithinParent()].join(' ');
}
