import type { Store } from '../store/store.ts';
import type { CloudFiles } from './cloud-files.ts';
import type { Author } from './file-history.ts';
import { keyOf, type StoredEntry } from './stored-entry.ts';

/**
 * Folders that people see who see nothing else of the team: what an agent writes there is seen at once.
 */
export function prepareSharing({ database }: Store): void {
  database.exec('CREATE TABLE IF NOT EXISTS shared_folders (id TEXT PRIMARY KEY)');
}

export function shareFolder(
  { history }: CloudFiles,
  store: Store,
  { id, path_display: path }: StoredEntry,
  by: Author,
  time = Date.now(),
): void {
  store.prepare('INSERT OR IGNORE INTO shared_folders VALUES (?)').run(id);
  history.add({ operation: 'share', file: id, kind: 'folder', path, by, time });
}

/** Whether the folder is shared, or something in it or around it. */
export function hasSharedContent(store: Store, folder: string): boolean {
  const row = store
    .prepare(
      `SELECT 1 FROM file_entries JOIN shared_folders USING (id)
       WHERE path_lower = ?1 OR substr(path_lower, 1, length(?1) + 1) = ?1 || '/'
         OR substr(?1, 1, length(path_lower) + 1) = path_lower || '/' LIMIT 1`,
    )
    .get(keyOf(folder).replace(/\/+$/, ''));
  return row !== undefined;
}

/** With the firms that install the team's stations. */
export function shareSampleFolder(files: CloudFiles, store: Store): void {
  const folder = files.find('/Projects/River partners programme');
  const lead = { name: 'Callum Reid' };
  if (folder) shareFolder(files, store, folder, lead, Date.now() - 30 * 24 * 60 * 60_000);
}
