/*
 * Draws the controls around one table: caps that append a row or column, grips with a menu for
 * each row and column, and dividers that insert at a border. Their positions come from
 * useTableLayout, as pixel stretches counted from the table's frame. The small components report
 * clicks through callbacks, and TableHandles alone changes the document. It does so inside
 * editor.update, where the cell is looked up by table key and place and handed to $runTableAction
 * or to Lexical's insert functions.
 */
import { $insertTableColumnAtNode, $insertTableRowAtNode } from '@lexical/table';
import type { LexicalEditor } from 'lexical';
import type { CSSProperties, ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Grip, Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import type { TableElements } from './framed-table-node.ts';
import { $runTableAction, type TableAction } from './table-actions.ts';
import { $cellAt } from './table-cells.ts';
import * as styles from './table-handles.css.ts';
import { type Stretch, useTableLayout } from './use-table-layout.ts';

/** Pixels. */
const thickness = 20;
/**
 * Kept free between a grip and the table. With the table's top at 100, the column grips reach from
 * 79 to 99.
 */
const gap = 1;
/**
 * Taken off the left or top of a divider, so that its box begins just before the border: one at
 * 160 gives 158.
 */
const dividerInset = 2;

export interface TableHandlesProps {
  editor: LexicalEditor;
  /**
   * Goes to $cellAt together with a place on each click, so that no node is held from one render
   * to the next.
   */
  tableKey: string;
  elements: TableElements;
  /** The place of the cell that the user is in. */
  column: number;
  /**
   * Both places count from 0, like the indexes they are compared with, and decide only which grips
   * are marked as current.
   */
  row: number;
}

export function TableHandles({ editor, tableKey, elements, column, row }: TableHandlesProps) {
  const layout = useTableLayout(elements);
  // No handle has a place before the first measurement is in.
  if (!layout) return null;
  const { x, y, columns, rows } = layout;

  // One cell stands for its whole row or column: column actions take it from row 0, row actions
  // from column 0. Where $cellAt finds none, nothing changes.
  const run = (atRow: number, atColumn: number, action: TableAction) =>
    editor.update(() => {
      const cell = $cellAt(tableKey, atRow, atColumn);
      if (cell) $runTableAction(cell, action);
    });
  const append = (kind: 'row' | 'column') =>
    editor.update(() => {
      // The counts are those of the last measurement. With 3 rows and 2 columns, a new row follows
      // the cell at row 2, column 1, and a new column the one at row 0, column 1. Both insert
      // functions add after the given cell by default.
      const last = $cellAt(tableKey, kind === 'row' ? rows.length - 1 : 0, columns.length - 1);
      if (!last) return;
      if (kind === 'row') $insertTableRowAtNode(last);
      else $insertTableColumnAtNode(last);
    });

  // Each cap reaches one thickness past the table at both ends: a table 200 high gets a column cap
  // of 240. The column dividers begin at index -1, the edge before the first column, while the
  // first row divider stands below row 0.
  return (
    <>
      <EndCap
        kind="column"
        style={{ left: x.start + x.size, top: y.start - thickness, height: y.size + 2 * thickness }}
        onClick={() => append('column')}
      />
      <EndCap
        kind="row"
        style={{ left: x.start - thickness, top: y.start + y.size, width: x.size + 2 * thickness }}
        onClick={() => append('row')}
      />
      {columns.map((stretch, index) => (
        <ActionHandle
          // biome-ignore lint/suspicious/noArrayIndexKey: columns are known by their places
          key={index}
          kind="column"
          index={index}
          count={columns.length}
          isCurrent={index === column}
          style={{
            left: stretch.start,
            top: y.start - thickness - gap,
            width: stretch.size,
            height: thickness,
          }}
          onAction={(action) => run(0, index, action)}
        />
      ))}
      {rows.map((stretch, index) => (
        <ActionHandle
          // biome-ignore lint/suspicious/noArrayIndexKey: rows are known by their places
          key={index}
          kind="row"
          index={index}
          count={rows.length}
          isCurrent={index === row}
          style={{
            left: x.start - thickness - gap,
            top: stretch.start,
            width: thickness,
            height: stretch.size,
          }}
          onAction={(action) => run(index, 0, action)}
        />
      ))}
      {[-1, ...columns.keys()].map((index) => (
        <Divider
          key={index}
          kind="column"
          style={{
            left: edgeAfter(columns, index, x) - dividerInset,
            top: y.start - thickness,
            height: y.size + thickness,
          }}
          onClick={() =>
            index < 0
              ? run(0, 0, { action: 'addColumn', order: 'before' })
              : run(0, index, { action: 'addColumn', order: 'after' })
          }
        />
      ))}
      {[...rows.keys()].map((index) => (
        <Divider
          key={index}
          kind="row"
          style={{
            left: x.start - thickness,
            top: edgeAfter(rows, index, y) - dividerInset,
            width: x.size + thickness,
          }}
          onClick={() => run(index, 0, { action: 'addRow', order: 'after' })}
        />
      ))}
    </>
  );
}

/**
 * Gives the far edge of the stretch at this index, or the start of the whole table where there is
 * none, as for -1. With columns of 100 and 60 that begin at 10, the indexes -1, 0 and 1 give 10,
 * 110 and 170.
 */
function edgeAfter(stretches: readonly Stretch[], index: number, whole: Stretch): number {
  const stretch = stretches[index];
  return stretch ? stretch.start + stretch.size : whole.start;
}

interface HandleProps {
  kind: 'row' | 'column';
  /**
   * Carries the measured position, which changes as the table scrolls or grows.
   */
  style: CSSProperties;
}

/** The user goes on writing where they were. */
const keepFocus = { onMouseDown: (event: { preventDefault(): void }) => event.preventDefault() };

function EndCap({ kind, style, onClick }: HandleProps & { onClick: () => void }) {
  const { t } = useTranslation();
  return (
    <StylelessButton
      {...keepFocus}
      tabIndex={-1}
      className={styles.endCap({ kind })}
      style={style}
      aria-label={t('add')}
      data-table-handle={`append-${kind}`}
      onClick={onClick}
    >
      <UIIcon src={Plus} size="small" />
    </StylelessButton>
  );
}

/** A dot at the border between two rows or columns. Pointed at, it shows where the new one will be. */
function Divider({ kind, style, onClick }: HandleProps & { onClick: () => void }) {
  const { t } = useTranslation();
  // Only the button listens for clicks. The line beside it is outside the button, so a click there
  // inserts nothing.
  return (
    <div className={styles.divider({ kind })} style={style}>
      <StylelessButton
        {...keepFocus}
        tabIndex={-1}
        className={styles.dividerButton}
        aria-label={t('add')}
        data-table-handle={`insert-${kind}`}
        onClick={onClick}
      >
        <span className={styles.dot} />
        <UIIcon src={Plus} size="small" className={styles.dividerPlus} />
      </StylelessButton>
      <span className={styles.line({ kind })} />
    </div>
  );
}

interface ActionHandleProps extends HandleProps {
  index: number;
  /**
   * Needed to tell which handle is the last one, as that cannot move further on.
   */
  count: number;
  isCurrent: boolean;
  onAction: (action: TableAction) => void;
}

/**
 * Makes complete actions out of its own index but leaves the choice of the cell to its owner. The
 * delete action names no index, so what goes depends on the cell that onAction runs it on.
 */
function ActionHandle({ kind, index, count, isCurrent, style, onAction }: ActionHandleProps) {
  const { t } = useTranslation();
  const isRow = kind === 'row';
  // Moves by one place. For the column at 2, move(-1) has source 2 and target 1. The target isn't
  // checked here: the disabled items keep it from becoming -1 or count.
  const move = (by: number): TableAction => ({
    action: isRow ? 'moveRow' : 'moveColumn',
    sourceIndex: index,
    targetIndex: index + by,
  });
  // A single row or column is both first and last, so both of its moves are disabled and deleting
  // is what remains.
  const item = (title: ReactNode, action: TableAction, isDisabled = false) => (
    <Menu.ActionItem disabled={isDisabled} onClick={() => onAction(action)}>
      {title}
    </Menu.ActionItem>
  );
  // On the grip, keepFocus has to follow the trigger's props: the later onMouseDown wins if both
  // have one.
  return (
    <div className={styles.actionHandle} style={style}>
      <Menu.Wrapper closeOnBlur isBlock>
        {({ getTriggerProps, getContentProps }) => (
          <>
            <StylelessButton
              {...getTriggerProps()}
              {...keepFocus}
              className={joinClasses(styles.grip, isCurrent && styles.currentGrip)}
              aria-label={t('more_actions_button')}
              data-table-handle={`${kind}-${index}`}
            >
              <UIIcon src={Grip} size="small" className={isRow ? undefined : styles.lying} />
            </StylelessButton>
            <Menu.Content {...getContentProps()} placement="bottom-start">
              <Menu.Segment>
                {item(
                  t(isRow ? 'compose_editor_move_row_up' : 'compose_editor_move_column_left'),
                  move(-1),
                  index === 0,
                )}
                {item(
                  t(isRow ? 'compose_editor_move_row_down' : 'compose_editor_move_column_right'),
                  move(1),
                  index === count - 1,
                )}
                <Menu.ActionItem
                  tone="destructive"
                  onClick={() => onAction({ action: isRow ? 'deleteRow' : 'deleteColumn' })}
                >
                  {t('delete')}
                </Menu.ActionItem>
              </Menu.Segment>
            </Menu.Content>
          </>
        )}
      </Menu.Wrapper>
    </div>
  );
}
