import { randomUUID } from 'node:crypto';
import type { FileRecord } from '#api/records/file.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { Store } from '../store/store.ts';
import { contentsOf } from '../workspace/sample-files.ts';
import { Workspace } from '../workspace/workspace.ts';

export interface StoredEntry extends FileRecord {
  '.tag': 'file' | 'folder';
  id: string;
  name: string;
  path_display: string;
  path_lower: string;
  /** Only files have one. */
  rev?: string;
}

/** One state of a file, or a folder. */
const columns = `file_entries.id, path, kind, revision, modified, author, length(contents) AS size`;

const newestStates = `
  SELECT ${columns} FROM file_entries LEFT JOIN file_states ON revision = (
    SELECT max(revision) FROM file_states WHERE file = file_entries.id
  )`;

/** The team's folder with all earlier states of its files. Files keep their ids when they move. */
export class CloudFiles {
  readonly #store: Store;

  constructor(store: Store) {
    this.#store = store;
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
    if (this.#store.prepare('SELECT 1 FROM file_entries LIMIT 1').get()) return;
    for (const item of new Workspace(this.#store).files()) {
      const { path = '', author, updatedAt } = item;
      this.write(path, contentsOf(item), author.name, new Date(updatedAt));
    }
  }

  /** By a path, or by "id:" and what follows it in an entry. */
  find(place: string): StoredEntry | undefined {
    const field = place.startsWith('id:') ? 'file_entries.id' : 'path_lower';
    const key = place.startsWith('id:') ? place : keyOf(place);
    const row = this.#store.prepare(`${newestStates} WHERE ${field} = ?`).get(key);
    return row && toEntry(row);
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
    if (!(row?.contents instanceof Uint8Array)) throw fileNotFound();
    return new Uint8Array(row.contents);
  }

  write(path: string, contents: Uint8Array, author: string, modified = new Date()): StoredEntry {
    const present = this.find(path);
    if (present?.['.tag'] === 'folder') throw conflict('folder');
    const id = present?.id ?? this.#create(path, 'file');
    this.#store
      .prepare('INSERT INTO file_states VALUES (?, ?, ?, ?, ?)')
      .run(this.#store.nextRevision(), id, modified.toISOString(), author, contents);
    return this.#open(id);
  }

  /** With `autorename`, "Notes" becomes "Notes (1)" when there is one already. */
  createFolder(path: string, autorename = false): StoredEntry {
    const present = this.find(path);
    if (present && !autorename) throw conflict(present['.tag']);
    const free = this.freePath(path);
    return this.#open(this.#create(free, 'folder'));
  }

  /** "Notes.md", or "Notes (1).md" when that is taken. */
  freePath(path: string): string {
    const [, start = path, extension = ''] = /^(.*[^/])(\.\w+)$/.exec(path) ?? [];
    let free = path;
    for (let number = 1; this.find(free); number++) free = `${start} (${number})${extension}`;
    return free;
  }

  /** With everything in it, and all earlier states. */
  delete({ path_lower }: StoredEntry): void {
    this.#store
      .prepare(
        `DELETE FROM file_entries
         WHERE path_lower = ?1 OR substr(path_lower, 1, length(?1) + 1) = ?1 || '/'`,
      )
      .run(path_lower);
    this.#store
      .prepare('DELETE FROM file_states WHERE file NOT IN (SELECT id FROM file_entries)')
      .run();
  }

  move(from: string, to: string): StoredEntry {
    const entry = this.#findFor(from, to);
    this.#createParents(to);
    this.#store
      .prepare(
        `UPDATE file_entries SET path = ?1 || substr(path, length(?2) + 1),
           path_lower = ?3 || substr(path_lower, length(?4) + 1)
         WHERE path_lower = ?4 OR substr(path_lower, 1, length(?4) + 1) = ?4 || '/'`,
      )
      .run(to, entry.path_display, keyOf(to), entry.path_lower);
    return this.#open(entry.id);
  }

  copy(from: string, to: string): StoredEntry {
    const entry = this.#findFor(from, to);
    if (this.find(to)) throw conflict(entry['.tag']);
    if (entry['.tag'] === 'file') {
      return this.write(
        to,
        this.read(entry),
        entry.sharing_info?.last_modifier?.display_name ?? '',
      );
    }
    const id = this.#create(to, 'folder');
    for (const child of this.list(entry.id) ?? []) this.copy(child.id, `${to}/${child.name}`);
    return this.#open(id);
  }

  #open(place: string): StoredEntry {
    const entry = this.find(place);
    if (!entry) throw fileNotFound();
    return entry;
  }

  /** What is to be moved or copied, if it may come there. */
  #findFor(from: string, to: string): StoredEntry {
    const entry = this.#open(from);
    checkPath(to);
    const taken = this.find(to);
    if (taken && taken.id !== entry.id) throw conflict(taken['.tag']);
    if (keyOf(to).startsWith(`${entry.path_lower}/`)) throw new CloudError('into_itself');
    return entry;
  }

  #create(path: string, kind: 'file' | 'folder'): string {
    checkPath(path);
    this.#createParents(path);
    const id = `id:${randomUUID()}`;
    this.#store
      .prepare('INSERT INTO file_entries VALUES (?, ?, ?, ?)')
      .run(id, path, keyOf(path), kind);
    return id;
  }

  #createParents(path: string): void {
    const parent = path.slice(0, path.lastIndexOf('/'));
    if (!parent) return;
    const entry = this.find(parent);
    if (entry?.['.tag'] === 'file') throw conflict('file');
    if (!entry) this.#create(parent, 'folder');
  }
}

export function fileNotFound(): CloudError {
  return new CloudError('path', 409, { path: { '.tag': 'not_found' } });
}

function conflict(kind: 'file' | 'folder'): CloudError {
  const reason = { '.tag': 'conflict', conflict: { '.tag': kind } };
  return new CloudError('path', 409, { path: reason, reason });
}

function checkPath(path: string): void {
  const isGood = typeof path === 'string' && /^(\/[^/]+)+$/.test(path);
  checkArgument(isGood, 'A path is made of names, each with "/" before it');
}

function keyOf(path: string): string {
  return path.toLowerCase();
}

function toEntry(row: Record<string, unknown>): StoredEntry {
  const path = String(row.path);
  const place = {
    id: String(row.id),
    name: path.slice(path.lastIndexOf('/') + 1),
    path_display: path,
    path_lower: keyOf(path),
  };
  if (row.kind === 'folder') return { '.tag': 'folder', ...place };
  return {
    '.tag': 'file',
    ...place,
    rev: BigInt(String(row.revision)).toString(16),
    size: Number(row.size),
    server_modified: String(row.modified),
    client_modified: String(row.modified),
    sharing_info: { last_modifier: { display_name: String(row.author) } },
  };
}
