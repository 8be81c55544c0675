import { type CloudUser, fullNameOf } from '../sample-team.ts';
import type { Store } from '../store/store.ts';
import { folderOf, isWithin, keyOf } from './stored-entry.ts';

/** Who changes files: people, and agents in their name. */
export interface Author {
  name: string;
  /** The number of the person's account, as a decimal. */
  uid?: string;
  /** The session of the agent, when it wasn't the person's own hand. */
  sessionId?: string;
}

export function authorOf(user: CloudUser, sessionId?: string): Author {
  return { name: fullNameOf(user), uid: user.uid, ...(sessionId && { sessionId }) };
}

export type FileOperation =
  | 'add'
  | 'edit'
  | 'delete'
  | 'move'
  | 'rename'
  | 'share'
  /** A deleted entry is back. */
  | 'restore'
  /** A file has earlier contents again. */
  | 'rollback';

export interface FileChange {
  revision: bigint;
  operation: FileOperation;
  /** The id of the entry. */
  file: string;
  kind: 'file' | 'folder';
  /** The path since the change; of what was deleted, the last one. */
  path: string;
  /** The path before; only of what was moved. */
  oldPath?: string;
  /** Something around it was moved or deleted, which is a change of its own. */
  isPart: boolean;
  by: Author;
  /** Milliseconds since the epoch. */
  time: number;
}

/** What happened to files and folders. Nothing is ever taken away. */
export class FileHistory {
  readonly #store: Store;

  constructor(store: Store) {
    this.#store = store;
  }

  prepare(): void {
    this.#store.database.exec(`
      CREATE TABLE IF NOT EXISTS file_changes (
        revision INTEGER PRIMARY KEY, operation TEXT NOT NULL, file TEXT NOT NULL, kind TEXT NOT NULL,
        path TEXT NOT NULL, old_path TEXT, is_part INTEGER NOT NULL,
        author TEXT NOT NULL, uid TEXT, session TEXT, time INTEGER NOT NULL
      );
      CREATE TABLE IF NOT EXISTS file_undos (
        session TEXT NOT NULL, after INTEGER NOT NULL, until INTEGER NOT NULL
      );
      CREATE INDEX IF NOT EXISTS file_changes_by_session ON file_changes (session, revision);
      CREATE INDEX IF NOT EXISTS file_changes_by_file ON file_changes (file, revision);
    `);
  }

  add({
    revision = this.#store.nextRevision(),
    isPart = false,
    time = Date.now(),
    ...change
  }: Omit<FileChange, 'revision' | 'isPart' | 'time'> & Partial<FileChange>): void {
    const { operation, file, kind, path, oldPath = null, by } = change;
    this.#store
      .prepare('INSERT INTO file_changes VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)')
      .run(
        ...([revision, operation, file, kind, path, oldPath, isPart ? 1 : 0] as const),
        ...([by.name, by.uid ?? null, by.sessionId ?? null, time] as const),
      );
  }

  /** Newest first, beginning before a revision. */
  *before(revision?: bigint): Iterable<FileChange> {
    const rows = this.#store
      .prepare('SELECT * FROM file_changes WHERE revision < ? ORDER BY revision DESC')
      .iterate(revision ?? 2n ** 62n);
    for (const row of rows) yield toChange(row);
  }

  /** What one agent did after a revision and up to another, oldest first. */
  ofSession(sessionId: string, after: bigint, upTo = 2n ** 62n): FileChange[] {
    return this.#store
      .prepare(
        `SELECT * FROM file_changes WHERE session = ? AND revision > ? AND revision <= ?
         ORDER BY revision`,
      )
      .all(sessionId, after, upTo)
      .map(toChange);
  }

  /** What was done to the folder around, which is written down right before its parts. */
  wholeOf({ revision }: FileChange): FileChange | undefined {
    const row = this.#store
      .prepare(
        `SELECT * FROM file_changes WHERE revision < ? AND is_part = 0
         ORDER BY revision DESC LIMIT 1`,
      )
      .get(revision);
    return row && toChange(row);
  }

  /** The path of a file or folder right before a change of whatever else. Undefined when there was none. */
  pathBefore(id: string, change: FileChange): string | undefined {
    const row = this.#store
      .prepare(
        `SELECT * FROM file_changes WHERE file = ? AND revision < ? ORDER BY revision DESC LIMIT 1`,
      )
      .get(id, this.#start(change));
    return row && row.operation !== 'delete' ? String(row.path) : undefined;
  }

  /** The id of the folder in which something was right before it changed. */
  folderBefore(change: FileChange): string | undefined {
    return this.folderAround(change.oldPath ?? change.path, change);
  }

  /** The id of the folder around a path, as that was right before a change. */
  folderAround(path: string, change: FileChange): string | undefined {
    const folder = keyOf(folderOf(path));
    if (!folder) return undefined;
    // Letters beside a to z are compared here, as SQLite knows only those in both cases.
    const rows = this.#store
      .prepare(
        `SELECT file, path FROM file_changes
         WHERE kind = 'folder' AND length(path) = length(?) AND revision < ? ORDER BY revision DESC`,
      )
      .iterate(folder, this.#start(change));
    for (const { file, path } of rows) {
      if (keyOf(String(path)) !== folder) continue;
      const last = this.pathBefore(String(file), change);
      if (last !== undefined && keyOf(last) === folder) return String(file);
    }
    return undefined;
  }

  /** Where the change began of which this one is a part. */
  #start(change: FileChange): bigint {
    return (change.isPart ? this.wholeOf(change) : undefined)?.revision ?? change.revision;
  }

  /**
   * Where a path is now that was right after a revision, when a folder around it was renamed or moved since.
   *
   * @param folder its id.
   */
  placeNow(path: string, after: bigint, folder: string | undefined): string {
    let place = path;
    for (const move of folder ? this.ofFile(folder, after) : []) {
      if (move.oldPath && isWithin(move.oldPath, place)) {
        place = move.path + place.slice(move.oldPath.length);
      }
    }
    return place;
  }

  /** What a session did after a revision has been taken back, and so has this been done. */
  noteUndo(sessionId: string, after: bigint): void {
    this.#store
      .prepare('INSERT INTO file_undos VALUES (?, ?, ?)')
      .run(sessionId, after, this.#store.nextRevision());
  }

  /** Tells which changes still count for a session: all of its own, and those of others that they haven't taken back. */
  countingFor(sessionId: string): (change: FileChange) => boolean {
    const undos = new Map<string, { after: bigint; until: bigint }[]>();
    const rows = this.#store
      .prepare('SELECT * FROM file_undos WHERE session <> ? ORDER BY until DESC')
      .all(sessionId);
    for (const { session, after, until } of rows) {
      const later = undos.get(String(session)) ?? [];
      undos.set(String(session), later);
      const undo = { after: BigInt(String(after)), until: BigInt(String(until)) };
      // The way back may have been taken back itself.
      if (!isUndone(undo.until, later)) later.push(undo);
    }
    return ({ revision, by }) => !isUndone(revision, undos.get(by.sessionId ?? '') ?? []);
  }

  /** Oldest first. */
  ofFile(id: string, after: bigint): FileChange[] {
    return this.#store
      .prepare('SELECT * FROM file_changes WHERE file = ? AND revision > ? ORDER BY revision')
      .all(id, after)
      .map(toChange);
  }
}

function isUndone(revision: bigint, undos: readonly { after: bigint; until: bigint }[]): boolean {
  return undos.some(({ after, until }) => after < revision && revision <= until);
}

function toChange(row: Record<string, unknown>): FileChange {
  return {
    revision: BigInt(String(row.revision)),
    operation: row.operation as FileOperation,
    file: String(row.file),
    kind: row.kind === 'folder' ? 'folder' : 'file',
    path: String(row.path),
    ...(row.old_path !== null && { oldPath: String(row.old_path) }),
    isPart: Number(row.is_part) === 1,
    by: {
      name: String(row.author),
      ...(row.uid !== null && { uid: String(row.uid) }),
      ...(row.session !== null && { sessionId: String(row.session) }),
    },
    time: Number(row.time),
  };
}
