import { type ElementTransformer, isTableRowDivider, type Transformer } from '@lexical/markdown';
import {
  $createTableCellNode,
  $createTableNode,
  $createTableRowNode,
  $isTableCellNode,
  $isTableNode,
  $isTableRowNode,
  TableCellHeaderStates,
  TableCellNode,
  TableNode,
  TableRowNode,
} from '@lexical/table';
import { $isParagraphNode, $isTextNode, type ElementNode, type LexicalNode } from 'lexical';
import { $readMarkdown } from './read-markdown.ts';
import { encodeCellText, readRow, type WrittenCell } from './table-cell-text.ts';
import { $writeMarkdown } from './write-markdown.ts';

export interface TableTransformerOptions {
  /** Writes the widths that the user has given to cells, as "{w=150}" before their texts. */
  includeWidths: boolean;
  /** Read and write what stands in the cells. */
  cellTransformers: Transformer[];
}

/** Tables of pipes, a line for each row. Rows that follow each other and are as long make one table. */
export function markdownTableTransformer({
  includeWidths,
  cellTransformers,
}: TableTransformerOptions): ElementTransformer {
  const writeCell = (cell: TableCellNode): string => {
    const width = includeWidths ? cell.getWidth() : undefined;
    const text = encodeCellText($writeMarkdown(cell, cellTransformers));
    return width ? `{w=${Math.round(width)}}${text}` : text;
  };

  const writeRow = (row: TableRowNode): string[] => {
    const cells = row.getChildren().filter($isTableCellNode);
    const line = toLine(cells.map(writeCell));
    const isHeader = cells.some((cell) => cell.hasHeaderState(TableCellHeaderStates.ROW));
    return [
      // A row of empty cells would be read as the line below a header.
      isTableRowDivider(line) ? line.replace('| ', '| &nbsp;') : line,
      ...(isHeader ? [toLine(cells.map(() => '---'))] : []),
    ];
  };

  const createCell = ({ content, width }: WrittenCell): TableCellNode => {
    const cell = $createTableCellNode(TableCellHeaderStates.NO_STATUS, 1, width);
    return cell.append(...$readMarkdown(content, cellTransformers, true));
  };

  /** Shorter rows get empty cells. */
  const createTable = (rows: readonly WrittenCell[][]): TableNode => {
    const columnCount = Math.max(...rows.map((cells) => cells.length));
    const created = rows.map((cells) => {
      const padded = Array.from({ length: columnCount }, (_, i) => cells[i] ?? { content: '' });
      return $createTableRowNode().append(...padded.map(createCell));
    });
    return $createTableNode().append(...created);
  };

  return {
    type: 'element',
    dependencies: [TableNode, TableRowNode, TableCellNode],
    export: (node) =>
      $isTableNode(node)
        ? node.getChildren().filter($isTableRowNode).flatMap(writeRow).join('\n')
        : null,
    regExp: /^\|.+\|\s?$/,
    triggerOnEnter: true,
    replace(block, [text], [line = ''], isImport) {
      const before = block.getPreviousSibling();
      if (!isImport) {
        // Whoever writes a table by its signs has it with the line below the header: the others may go on.
        const header = $isParagraphNode(before) ? readRow(before.getTextContent()) : undefined;
        const isWhole = isTableRowDivider(line) && readRow(line)?.length === header?.length;
        if (!isWhole) return false;
        const rows = $takeRowsAbove(before).reverse();
        if (rows.length === 0) return false;
        const table = createTable([...rows, []]);
        $markAsHeader(table.getChildAtIndex(rows.length - 1));
        block.replace(table);
        const newRow = table.getLastChild();
        if ($isTableRowNode(newRow)) newRow.selectStart();
        return true;
      }
      if (isTableRowDivider(line)) {
        const header = $isTableNode(before) ? before.getLastChild() : undefined;
        if ($isTableRowNode(header)) {
          $markAsHeader(header);
          block.remove();
        } else if ($isTextNode(text)) {
          // Elsewhere it is a text like any other, which the import has taken out already.
          text.setTextContent(line);
        }
        return true;
      }
      const created = createTable([readRow(line) ?? [], ...$takeRowsAbove(before)].reverse());
      const table = block.getPreviousSibling();
      if ($isTableNode(table) && table.getColumnCount() === created.getColumnCount()) {
        table.append(...created.getChildren());
        block.remove();
      } else {
        block.replace(created);
      }
      return true;
    },
  };
}

function $markAsHeader(row: LexicalNode | null): void {
  if (!$isTableRowNode(row)) return;
  for (const cell of row.getChildren().filter($isTableCellNode)) {
    cell.setHeaderStyles(TableCellHeaderStates.ROW);
  }
}

/**
 * Rows that were written before any of them became a table, the nearest first. They leave the document.
 */
function $takeRowsAbove(nearest: LexicalNode | null): WrittenCell[][] {
  const rows: WrittenCell[][] = [];
  let block = nearest;
  while ($isParagraphNode(block) && block.getChildrenSize() === 1) {
    const [text] = block.getChildren();
    const line = $isTextNode(text) ? text.getTextContent() : '';
    const cells = isTableRowDivider(line) ? undefined : readRow(line);
    if (!cells) break;
    rows.push(cells);
    const above: ElementNode | LexicalNode | null = block.getPreviousSibling();
    block.remove();
    block = above;
  }
  return rows;
}

function toLine(cells: readonly string[]): string {
  return `| ${cells.join(' | ')} |`;
}
