/*
 * Gathers what an editor for markdown needs at its creation: the node classes, the class names for
 * their looks, and how list items are read from HTML. The transformers decide on most nodes; the
 * ones for tables, coloured code and automatic links are added whatever the transformers name.
 * Every plain table is replaced by a framed one.
 */
import { CodeHighlightNode } from '@lexical/code';
import { AutoLinkNode } from '@lexical/link';
import type { Transformer } from '@lexical/markdown';
import { TableCellNode, TableNode, TableRowNode } from '@lexical/table';
import type { CreateEditorArgs, EditorThemeClasses, Klass, LexicalNode } from 'lexical';
import { codeColors } from '#ui/design/prose/code-colors.css.ts';
import { numberedItems } from '../lists/own-numbers.ts';
import * as tableStyles from '../tables/framed-table.css.ts';
import { FramedTableNode } from '../tables/framed-table-node.ts';
import * as styles from './markdown-editor.css.ts';

/** What documents in markdown are made of, and how it looks. */
export function markdownConfig(
  transformers: readonly Transformer[],
): Pick<CreateEditorArgs, 'html' | 'nodes' | 'theme'> {
  // Transformers for text formats such as bold have no dependencies, as they need no node of their
  // own.
  const written = transformers.flatMap((transformer) =>
    'dependencies' in transformer ? transformer.dependencies : [],
  );
  // A set, because several transformers may name the same class and each should be registered
  // once. FramedTableNode has to be here too, since the replacement below creates it.
  const klasses = new Set<Klass<LexicalNode>>([
    ...written,
    AutoLinkNode,
    CodeHighlightNode,
    TableNode,
    TableRowNode,
    TableCellNode,
    FramedTableNode,
  ]);
  return {
    nodes: [
      ...klasses,
      // Wherever a table comes from, such as the clipboard.
      { replace: TableNode, with: () => new FramedTableNode(), withKlass: FramedTableNode },
    ],
    theme,
    html: { import: numberedItems },
  };
}

/**
 * A ticked task gets two classes, because doneItem only adds the colour and the tick to the box
 * that taskItem draws.
 */
const theme: EditorThemeClasses = {
  text: {
    bold: styles.bold,
    italic: styles.italic,
    strikethrough: styles.strikethrough,
    underline: styles.underline,
    underlineStrikethrough: styles.underlineStrikethrough,
  },
  list: {
    nested: { listitem: styles.nestedListItem },
    listitemChecked: `${styles.taskItem} ${styles.doneItem}`,
    listitemUnchecked: styles.taskItem,
  },
  hrSelected: styles.selectedLine,
  codeHighlight: codeColors,
  table: tableStyles.table,
  tableSelection: tableStyles.selection,
  tableCellSelected: tableStyles.selectedCell,
  tableScrollableWrapper: tableStyles.scroller,
};
