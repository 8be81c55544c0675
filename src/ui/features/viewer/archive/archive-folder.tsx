/*
 * Shows one folder of an archive as a sortable list in which folders and files can be opened. The
 * entries for the path are listed and sorted into rows, and only WindowedList renders them.
 * Activating a row logs the action and then navigates; the new path comes back through the props.
 * After such a change an effect scrolls to where the user was and, if the focus got lost, puts it
 * on a row.
 */
import { Folder, FolderOpen } from 'lucide-react';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { shownFileName } from '#runtime/text/file-name.ts';
import { Table } from '#ui/design/table/table.tsx';
import type { SortDirection } from '#ui/design/table/table-header-cell.tsx';
import { WindowedList, type WindowedListHandle } from '#ui/design/windowed-list/windowed-list.tsx';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import { isFocusLost } from '../controls/use-take-lost-focus.ts';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { formatByteSize } from '../messages/format-byte-size.ts';
import { EmptyNote } from '../preview/empty-note.tsx';
import { type ArchiveContents, listArchiveEntries } from '../queries/archive-contents-query.ts';
import { useArchiveNavigate } from '../state/archive-entry.ts';
import { getFileExtension } from '../state/file-extensions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import * as styles from './archive-folder.css.ts';
import { type ArchiveRow, type ArchiveSorting, sortArchiveRows } from './sort-archive-rows.ts';
import { usePrefetchInView } from './use-prefetch-in-view.ts';

export interface ArchiveFolderProps {
  contents: ArchiveContents;
  /** With a slash before each name. */
  path: string;
  /** Where the user has been before: who comes back up goes on from there. */
  from: string | undefined;
}

/** What is in a folder of an archive. */
export function ArchiveFolder({ contents, path, from = '' }: ArchiveFolderProps) {
  const intl = useIntl();
  const { logUserAction } = useFileViewerContext();
  const navigate = useArchiveNavigate();
  // Undefined until a heading is used.
  const [sorting, setSorting] = useState<ArchiveSorting>();
  const rows = useMemo(
    () => sortArchiveRows(listArchiveEntries(contents.entries, path), sorting),
    [contents, path, sorting],
  );
  const list = useRef<WindowedListHandle>(null);
  useEffect(() => {
    // Lists the entries anew instead of using rows: those change with the sorting, and as a
    // dependency they would make every new sorting scroll the list again.
    const entries = listArchiveEntries(contents.entries, path);
    // Finds the entry that from is or lies in: coming from "/docs/a/b" to "/docs", it is
    // "/docs/a". The added slashes keep "/docs/a" from matching "/docs/ab".
    const last = entries.find((entry) => `${from}/`.startsWith(`${entry.path}/`));
    if (last) list.current?.scrollToRow(last.path);
    const next = last ?? entries[0];
    // Focus is moved only when nothing else holds it, so that a control in use isn't interrupted.
    // Without a previous place the first entry gets it.
    if (next && isFocusLost()) list.current?.focusRow(next.path);
  }, [contents, path, from]);
  const prefetch = usePrefetchInView(contents.isPasswordProtected);
  // Here path is the row's own, not the folder's. Only files get a ref and so reach prefetch. The
  // size stays blank for folders and for a size of 0, but its cell keeps the width.
  const renderRow = useCallback(
    ({ path, entry }: ArchiveRow) => (
      <div className={styles.row} ref={entry.isDir ? undefined : (row) => prefetch(row, path)}>
        {entry.isDir ? (
          <Folder className={styles.folder} size={20} strokeWidth={1.5} aria-hidden />
        ) : (
          <FileExtensionIcon extension={getFileExtension(entry.name)} size={20} />
        )}
        <span className={styles.name}>{shownFileName(entry.name)}</span>
        <span className={styles.size}>
          {!entry.isDir && entry.size > 0 && formatByteSize(intl, entry.size)}
        </span>
      </div>
    ),
    [intl, prefetch],
  );
  // Stands after the hooks, which must run in every render. The effect then finds no list, and its
  // optional calls do nothing.
  if (rows.length === 0) {
    return (
      <EmptyNote Illustration={FolderOpen}>
        {intl.formatMessage({ id: '3+GzpU', defaultMessage: 'This folder is empty' })}
      </EmptyNote>
    );
  }
  // A heading goes from none to ascending, then alternates between descending and ascending; it
  // never returns to none by itself. Sorting by one column resets the other, which starts with
  // ascending again.
  const heading = (column: ArchiveSorting['column'], label: string) => {
    const direction: SortDirection = sorting?.column === column ? sorting.direction : 'none';
    const next = direction === 'asc' ? 'desc' : 'asc';
    return (
      <Table.HeaderCell
        className={column === 'size' ? styles.sizeColumn : undefined}
        sortDirection={direction}
        onSort={() => setSorting({ column, direction: next })}
      >
        {label}
      </Table.HeaderCell>
    );
  };
  // The list is labelled with the folder's last name, "a" for "/docs/a". The root has an empty
  // name and is called "/".
  return (
    <div className={styles.listing}>
      <Table className={styles.head} hasFixedColumns>
        <Table.Header>
          <Table.Row>
            {heading('name', intl.formatMessage({ id: 'A2npVi', defaultMessage: 'Name' }))}
            {heading('size', intl.formatMessage({ id: '8dPTcd', defaultMessage: 'Size' }))}
          </Table.Row>
        </Table.Header>
      </Table>
      <WindowedList
        ref={list}
        className={styles.rows}
        aria-label={path.slice(path.lastIndexOf('/') + 1) || '/'}
        items={rows}
        getKey={keyOfRow}
        renderRow={renderRow}
        estimatedHeight={40}
        onActivate={({ path, entry }) => {
          const { ArchiveNavigation } = ViewerUserAction;
          const isDir = String(entry.isDir);
          logUserAction(ArchiveNavigation, PreviewActionContext.PreviewContentMain, { isDir });
          // The part before the first slash is empty and cut off: "/docs/a" becomes "docs" and
          // "a".
          navigate(path.split('/').slice(1), entry.isDir);
        }}
      />
    </div>
  );
}

/**
 * The keys have to be paths, because the effect above addresses rows by path when it scrolls and
 * focuses.
 */
const keyOfRow = ({ path }: ArchiveRow) => path;
