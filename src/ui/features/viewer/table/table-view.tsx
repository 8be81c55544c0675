/*
 * Draws the cells around those in view over an area that is as large as the whole table, so that
 * the scrollbars are true. TableView opens a source, which first tells what tables there are.
 * Cells then finds the visible range with useWindow and asks the source for it; the answer comes
 * back through the state of TableView and goes down to DrawnCells. Until a new answer arrives, the
 * last one stays drawn at its own place.
 */
import { memo, useEffect, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { Select } from '#ui/design/select/select.tsx';
import { copyAll, selectAllWithin } from '../controls/copy-all.ts';
import { useTakeLostFocus } from '../controls/use-take-lost-focus.ts';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import * as styles from './table.css.ts';
import { type CellAnswer, openTables, type TableFacts, type TableSource } from './table-source.ts';
import { useWindow } from './use-window.ts';

export interface TableViewProps extends Pick<RendererProps, 'setLocalError'> {
  /** A page of tables that the cloud has drawn. */
  html: string;
  name: string;
  /**
   * Runs when the first cells have come, not when the tables are merely known.
   */
  onShown: () => void;
}

/** A table of any size: there are only the cells in view. */
export function TableView({ html, name, onShown, setLocalError }: TableViewProps) {
  const [tables, setTables] = useState<readonly TableFacts[]>();
  const [selected, setSelected] = useState(0);
  // The last answer may belong to a sheet that was left meanwhile, so it's handed on only if its
  // table is the selected one.
  const [shown, setShown] = useState<CellAnswer>();
  const [source, setSource] = useState<TableSource>();
  // Another html or setLocalError ends the thread and starts one that reads the page again, so the
  // caller should keep setLocalError the same between drawings.
  useEffect(() => {
    const opened = openTables(html, {
      onTables: setTables,
      onCells: setShown,
      onFailure(message) {
        const { Unknown } = PreviewErrorType;
        setLocalError(new FilePreviewError(Unknown, PreviewErrorCategory.Render, message));
      },
    });
    setSource(opened);
    return () => opened.close();
  }, [html, setLocalError]);
  // As a yes or no, it doesn't change with later answers, so scrolling doesn't call onShown again.
  const isShown = shown !== undefined;
  useEffect(() => {
    if (isShown) onShown();
  }, [isShown, onShown]);
  const facts = tables?.[selected];
  if (!source || !facts) return <ViewerLoading />;
  return (
    <div className={styles.view}>
      {tables.length > 1 && (
        <div className={styles.sheets}>
          <Select
            id="viewer-sheet"
            size="small"
            aria-label={name}
            value={`${selected}`}
            onChange={(value) => setSelected(Number(value))}
          >
            {tables.map((table, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: they have no other name
              <Select.Option key={index} value={`${index}`}>
                {table.name || `${index + 1}`}
              </Select.Option>
            ))}
          </Select>
        </div>
      )}
      <Cells
        key={selected}
        index={selected}
        facts={facts}
        name={facts.name || name}
        source={source}
        shown={shown?.range.table === selected ? shown : undefined}
      />
      {facts.isCut && <CutNote count={facts.rowCount} />}
    </div>
  );
}

interface CellsProps {
  index: number;
  facts: TableFacts;
  name: string;
  source: TableSource;
  shown: CellAnswer | undefined;
}

/**
 * The key given by TableView makes this a new component for each sheet, so scroll position and
 * range aren't carried over.
 */
function Cells({ index, facts, name, source, shown }: CellsProps) {
  const viewport = useRef<HTMLElement>(null);
  useTakeLostFocus(viewport);
  // The range is undefined in the first drawing, as it can be measured only once the element
  // exists.
  const { range, offsets } = useWindow(viewport, index, facts);
  // useWindow keeps the same range object until the view passes a step, so most scrolling asks for
  // nothing.
  useEffect(() => {
    if (range) source.ask(range);
  }, [source, range]);
  // The last offset is the end of the last column. Widths of 11 and 7 letters give 118 and 84
  // pixels, so the offsets are 0, 118 and 202, and the width is 202.
  const width = offsets.at(-1) ?? 0;
  return (
    <section
      ref={viewport}
      className={styles.scroller}
      aria-label={name}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls by keyboard
      tabIndex={0}
      onKeyDown={selectAllWithin}
      onCopy={(event) => copyAll(event, () => source.readAll(index))}
    >
      <div className={styles.whole} style={{ width, height: facts.rowCount * styles.rowHeight }}>
        {shown && <DrawnCells {...shown} facts={facts} offsets={offsets} />}
      </div>
    </section>
  );
}

interface DrawnCellsProps extends CellAnswer {
  facts: TableFacts;
  /** Where each column begins, in pixels. */
  offsets: readonly number[];
}

/** It lies where it would if all of the table was there. */
const DrawnCells = memo(function DrawnCells({
  range,
  cells,
  head,
  facts,
  offsets,
}: DrawnCellsProps) {
  const [firstColumn, lastColumn] = range.columns;
  // The names of the columns are a row, too: the first one, wherever they are seen.
  const hidden = head && range.rows[0] === 0 ? 1 : 0;
  // The index in the whole table of the first row in the body. With names and rows from 32 on, the
  // element begins at row 31, 868 pixels down: the names fill that row's height, and row 32 lies
  // at 896, where it belongs.
  const first = range.rows[0] + hidden;
  const left = offsets[firstColumn] ?? 0;
  // A longer value gets a title with its full text. In a column of 50 letters that begins at 31;
  // in one measured at 12, a value of 13 that wasn't looked at has one too.
  const shownLetters = (column: number) => Math.min(longValue, facts.widths[column] ?? 0);
  // The values begin at firstColumn, not at 0, so keys and widths need it added.
  const row = (values: readonly string[], Cell: 'td' | 'th') =>
    values.map((value, index) => (
      <Cell
        // biome-ignore lint/suspicious/noArrayIndexKey: columns have no other name
        key={firstColumn + index}
        className={Cell === 'th' ? styles.head : styles.cell}
        title={value.length > shownLetters(firstColumn + index) ? value : undefined}
      >
        {value}
      </Cell>
    ));
  // The aria counts and indexes are those of the whole table, as the document holds only a part of
  // it. They count from 1, and the names are row 1.
  return (
    <table
      className={styles.table}
      aria-rowcount={facts.rowCount}
      aria-colcount={facts.widths.length}
      style={{
        left,
        top: (first - (head ? 1 : 0)) * styles.rowHeight,
        width: (offsets[lastColumn] ?? left) - left,
      }}
    >
      <colgroup>
        {offsets.slice(firstColumn, lastColumn).map((start, index) => (
          <col key={start} style={{ width: (offsets[firstColumn + index + 1] ?? start) - start }} />
        ))}
      </colgroup>
      {head && (
        <thead>
          <tr aria-rowindex={1}>{row(head, 'th')}</tr>
        </thead>
      )}
      <tbody>
        {cells.slice(hidden).map((values, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: rows neither
          <tr key={first + index} aria-rowindex={first + index + 1}>
            {row(values, 'td')}
          </tr>
        ))}
      </tbody>
    </table>
  );
});

/** Letters from which on a value may not fit into its column. */
const longValue = 30;

/**
 * The count includes the row of names, if there is one.
 */
function CutNote({ count }: { count: number }) {
  const intl = useIntl();
  return (
    <p className={styles.note} role="note">
      {intl.formatMessage(
        {
          id: 'VkR1tC',
          defaultMessage:
            'Only the first {count} rows are shown. Open the file in an app to see all.',
        },
        { count: intl.formatNumber(count) },
      )}
    </p>
  );
}
