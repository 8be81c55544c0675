import { randomUUID } from 'node:crypto';
import { CloudError } from '../cloud-error.ts';
import type { Store } from '../store/store.ts';
import { contentsOf } from '../workspace/sample-files.ts';
import { Workspace } from '../workspace/workspace.ts';
import { type Author, type FileChange, FileHistory, type FileOperation } from './file-history.ts';
import { prepareSharing, shareSampleFolder } from './folder-sharing.ts';
import { findMeetingFilm, readSample, sampleFiles } from './sample-folder.ts';
import { placeOfSharedLink } from './shared-links.ts';
import {
  checkPath,
  conflict,
  fileNotFound,
  folderOf,
  keyOf,
  type StoredEntry,
  toEntry,
} from './stored-entry.ts';

export type { StoredEntry } from './stored-entry.ts';

/** What is read of a file in one of its states, or of a folder. */
const columns = `file_entries.id, path, kind, revision, modified, author,
  CASE typeof(contents) WHEN 'text' THEN CAST(contents AS INTEGER) ELSE length(contents) END AS size,
  EXISTS (SELECT 1 FROM shared_folders WHERE id = file_entries.id) AS is_shared`;

const newestStates = `
  SELECT ${columns} FROM file_entries LEFT JOIN file_states ON revision = (
    SELECT max(revision) FROM file_states WHERE file = file_entries.id
  )`;

const isInFolder = `path_lower = ?1 OR substr(path_lower, 1, length(?1) + 1) = ?1 || '/'`;

/**
 * The team's folder with all earlier states of its files. Files keep their ids when they move, and when
 * they come back from having been deleted. Each change happens as a whole or not at all.
 */
export class CloudFiles {
  readonly history: FileHistory;
  readonly #store: Store;

  constructor(store: Store) {
    this.#store = store;
    this.history = new FileHistory(store);
  }

  prepare(): void {
    this.#store.database.exec(`
      CREATE TABLE IF NOT EXISTS file_entries (
        id TEXT PRIMARY KEY, path TEXT NOT NULL, path_lower TEXT NOT NULL UNIQUE, kind TEXT NOT NULL
      );
      CREATE TABLE IF NOT EXISTS file_states (
        revision INTEGER PRIMARY KEY, file TEXT NOT NULL, modified TEXT NOT NULL,
        author TEXT NOT NULL, contents BLOB NOT NULL
      );
      CREATE INDEX IF NOT EXISTS file_states_by_file ON file_states (file, revision);
    `);
    prepareSharing(this.#store);
    this.history.prepare();
    if (this.#store.prepare('SELECT 1 FROM file_entries LIMIT 1').get()) return;
    for (const { path, reference, time, author } of sampleFiles()) {
      this.write(path, reference, { name: author }, { time });
    }
    for (const item of new Workspace(this.#store).files().reverse()) {
      const { path = '', author, updatedAt } = item;
      const contents = findMeetingFilm(item.title) ?? contentsOf(item);
      this.write(path, contents, { name: author.name }, { time: updatedAt });
    }
    shareSampleFolder(this, this.#store);
  }

  /** Finds an entry by its path, or by "id:" and what follows it. */
  find(place: string): StoredEntry | undefined {
    const field = place.startsWith('id:') ? 'file_entries.id' : 'path_lower';
    const key = place.startsWith('id:') ? place : keyOf(place);
    const row = this.#store.prepare(`${newestStates} WHERE ${field} = ?`).get(key);
    return row && toEntry(row);
  }

  /** What a shared link leads to. It stays good when that is renamed or moved. */
  findShared(link: string): StoredEntry | undefined {
    const path = this.placeOfShared(link);
    return path === undefined ? undefined : this.find(path);
  }

  /** The path of what a shared link leads to; of what is deleted, the last one. */
  placeOfShared(link: string): string | undefined {
    const path = placeOfSharedLink(link)?.path;
    if (path === undefined || this.find(path)) return path;
    const last = this.#store
      .prepare(
        `SELECT path FROM file_changes WHERE file = (
           SELECT file FROM file_changes WHERE old_path = ? ORDER BY revision DESC LIMIT 1
         ) ORDER BY revision DESC LIMIT 1`,
      )
      .get(path);
    return last ? String(last.path) : path;
  }

  /** Folders first, then files, each by name. Undefined when there is no such folder. */
  list(place: string): StoredEntry[] | undefined {
    const folder = place === '' || place === '/' ? '' : this.find(place)?.path_lower;
    if (folder === undefined) return undefined;
    return this.#store
      .prepare(
        `${newestStates} WHERE path_lower > ?1 || '/' AND path_lower < ?1 || '0'
         AND instr(substr(path_lower, length(?1) + 2), '/') = 0 ORDER BY kind DESC, path_lower`,
      )
      .all(folder)
      .map(toEntry);
  }

  /** Newest first. */
  statesOf({ id }: StoredEntry, limit = 100): StoredEntry[] {
    return this.#store
      .prepare(
        `SELECT ${columns} FROM file_entries JOIN file_states ON file = file_entries.id
         WHERE file = ? ORDER BY revision DESC LIMIT ?`,
      )
      .all(id, Math.max(1, limit))
      .map(toEntry);
  }

  findState(rev: string): StoredEntry | undefined {
    if (!/^[\da-f]{1,15}$/.test(rev)) return undefined;
    const row = this.#store
      .prepare(
        `SELECT ${columns} FROM file_entries JOIN file_states ON file = file_entries.id
         WHERE revision = ?`,
      )
      .get(BigInt(`0x${rev}`));
    return row && toEntry(row);
  }

  read({ rev = '' }: StoredEntry): Uint8Array<ArrayBuffer> {
    const row = this.#store
      .prepare('SELECT contents FROM file_states WHERE revision = ?')
      .get(BigInt(`0x${rev || 0}`));
    return contentsIn(row) ?? fail();
  }

  /** The reference of the sample that a state still is; undefined once somebody has changed it. */
  sampleOf(rev: string): string | undefined {
    const row = this.#store
      .prepare(`SELECT contents FROM file_states WHERE revision = ? AND typeof(contents) = 'text'`)
      .get(BigInt(`0x${rev || 0}`));
    return typeof row?.contents === 'string' ? row.contents : undefined;
  }

  /** What a file held at a revision, whether it exists now or not. */
  readAsOf(id: string, revision: bigint): Uint8Array<ArrayBuffer> | undefined {
    const row = this.#store
      .prepare(
        `SELECT contents FROM file_states WHERE file = ? AND revision <= ?
         ORDER BY revision DESC LIMIT 1`,
      )
      .get(id, revision);
    return contentsIn(row);
  }

  /** @param contents or the `reference` of a sample, which stays where it is */
  write(
    path: string,
    contents: Uint8Array | string,
    by: Author,
    { time = Date.now(), operation }: { time?: number; operation?: FileOperation } = {},
  ): StoredEntry {
    return this.#store.transaction(() => {
      const present = this.find(path);
      if (present?.['.tag'] === 'folder') throw conflict('folder');
      if (!present) this.#createParents(path, by, time);
      const id = present?.id ?? this.#insert(path, 'file');
      const revision = this.#store.nextRevision();
      this.#store
        .prepare('INSERT INTO file_states VALUES (?, ?, ?, ?, ?)')
        .run(revision, id, new Date(time).toISOString(), by.name, contents);
      this.history.add({
        revision,
        time,
        operation: operation ?? (present ? 'edit' : 'add'),
        file: id,
        kind: 'file',
        path: present?.path_display ?? path,
        by,
      });
      return this.#open(id);
    });
  }

  /** With `autorename`, "Notes" becomes "Notes (1)" when there is one already. */
  createFolder(path: string, by: Author, autorename = false): StoredEntry {
    return this.#store.transaction(() => {
      const present = this.find(path);
      if (present && !autorename) throw conflict(present['.tag']);
      return this.#open(this.#createFolder(this.freePath(path), by));
    });
  }

  /** "Notes.md", or "Notes (1).md" when that is taken by another than the one with this id. */
  freePath(path: string, id?: string): string {
    const [, start = path, extension = ''] = /^(.*[^/])(\.\w+)$/.exec(path) ?? [];
    const isTaken = (place: string) => (this.find(place)?.id ?? id) !== id;
    let free = path;
    for (let number = 1; isTaken(free); number++) free = `${start} (${number})${extension}`;
    return free;
  }

  /** Deletes it with everything in it. The states stay, so that it can be brought back. */
  delete({ id, path_lower }: StoredEntry, by: Author): void {
    this.#store.transaction(() => {
      for (const { id: file, kind, path } of this.#rowsIn(path_lower)) {
        this.history.add({ operation: 'delete', file, kind, path, by, isPart: file !== id });
      }
      this.#store.prepare(`DELETE FROM file_entries WHERE ${isInFolder}`).run(path_lower);
    });
  }

  /** Undoes a deletion; under another name when the old one is taken. */
  bringBack({ file, kind, path }: FileChange, by: Author): StoredEntry {
    return this.#store.transaction(() => {
      const free = this.freePath(path);
      this.#createParents(free, by);
      this.#insert(free, kind, file);
      this.history.add({ operation: 'restore', file, kind, path: free, by });
      return this.#open(file);
    });
  }

  move(from: string, to: string, by: Author): StoredEntry {
    return this.#store.transaction(() => {
      const entry = this.#findFor(from, to);
      this.#createParents(to, by);
      const before = this.#rowsIn(entry.path_lower);
      this.#store
        .prepare(
          `UPDATE file_entries SET path = ?2 || substr(path, length(?3) + 1),
           path_lower = ?4 || substr(path_lower, length(?1) + 1)
         WHERE ${isInFolder}`,
        )
        .run(entry.path_lower, to, entry.path_display, keyOf(to));
      const isSameFolder = keyOf(folderOf(to)) === folderOf(entry.path_lower);
      for (const { id: file, kind, path: oldPath } of before) {
        const path = to + oldPath.slice(entry.path_display.length);
        const operation = isSameFolder ? 'rename' : 'move';
        this.history.add({ operation, file, kind, path, oldPath, by, isPart: file !== entry.id });
      }
      return this.#open(entry.id);
    });
  }

  copy(from: string, to: string, by: Author): StoredEntry {
    return this.#store.transaction(() => {
      const entry = this.#findFor(from, to);
      if (this.find(to)) throw conflict(entry['.tag']);
      if (entry['.tag'] === 'file') return this.write(to, this.read(entry), by);
      this.#createFolder(to, by);
      for (const child of this.list(entry.id) ?? []) this.copy(child.id, `${to}/${child.name}`, by);
      return this.#open(to);
    });
  }

  #rowsIn(key: string): { id: string; kind: 'file' | 'folder'; path: string }[] {
    return this.#store
      .prepare(`SELECT id, kind, path FROM file_entries WHERE ${isInFolder} ORDER BY path_lower`)
      .all(key)
      .map(({ id, kind, path }) => ({
        id: String(id),
        kind: kind === 'folder' ? 'folder' : 'file',
        path: String(path),
      }));
  }

  #open(place: string): StoredEntry {
    return this.find(place) ?? fail();
  }

  /** The entry that is to be moved or copied, if it may come there. */
  #findFor(from: string, to: string): StoredEntry {
    const entry = this.#open(from);
    checkPath(to);
    const taken = this.find(to);
    if (taken && taken.id !== entry.id) throw conflict(taken['.tag']);
    if (keyOf(to).startsWith(`${entry.path_lower}/`)) throw new CloudError('into_itself');
    return entry;
  }

  #createFolder(path: string, by: Author, time?: number): string {
    this.#createParents(path, by, time);
    const id = this.#insert(path, 'folder');
    this.history.add({ operation: 'add', file: id, kind: 'folder', path, by, time });
    return id;
  }

  #createParents(path: string, by: Author, time?: number): void {
    checkPath(path);
    const parent = folderOf(path);
    if (!parent) return;
    const entry = this.find(parent);
    if (entry?.['.tag'] === 'file') throw conflict('file');
    if (!entry) this.#createFolder(parent, by, time);
  }

  #insert(path: string, kind: 'file' | 'folder', id = `id:${randomUUID()}`): string {
    this.#store
      .prepare('INSERT INTO file_entries VALUES (?, ?, ?, ?)')
      .run(id, path, keyOf(path), kind);
    return id;
  }
}

function contentsIn(row: Record<string, unknown> | undefined): Uint8Array<ArrayBuffer> | undefined {
  if (typeof row?.contents === 'string') return readSample(row.contents);
  if (!(row?.contents instanceof Uint8Array)) return undefined;
  const { buffer, byteOffset, byteLength } = row.contents;
  // Nobody else has the buffer, and copying a film would take as long as reading it.
  return buffer instanceof ArrayBuffer ? new Uint8Array(buffer, byteOffset, byteLength) : undefined;
}

function fail(): never {
  throw fileNotFound();
}
