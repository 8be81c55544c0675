import { join } from 'node:path';
import type { DatabaseSync } from 'node:sqlite';
import { inTransaction } from '#runtime/storage/node/in-transaction.ts';
import { eraseDeleted, forgetDeletedWords } from '#runtime/storage/node/versioned-database.ts';
import { foldText, textForIndex } from '#typeahead/matching/folded-text.ts';
import { isWithin } from '../../search-folders.ts';
import { fileKindOf, folderKind } from './file-kinds.ts';
import { openIndexDatabase, pathsBelow } from './index-database.ts';
import { hasReadableText } from './read-text.ts';

/** What a folder says of one thing in it. */
export interface FolderEntry {
  name: string;
  isFolder: boolean;
  /** Bytes. */
  size: number;
  /** Milliseconds since the epoch. */
  changed: number;
}

export interface UnreadFile {
  id: number;
  folder: string;
  name: string;
  changed: number;
  /** How often it was begun to be read. */
  attempts: number;
}

export interface FileText {
  file: UnreadFile;
  text: string;
}

/** A file whose text couldn't be read so often, not even to the end of the process, is left alone. */
const attemptLimit = 3;

/** Writes the index of file names and contents. Each change is whole: searches never see a part. */
export class FileIndexWriter implements Disposable {
  readonly #database: DatabaseSync;
  readonly #statements: ReturnType<typeof prepareStatements>;
  /** Words of files that have changed or gone still stand in the database. */
  #hasFormerWords = false;

  constructor(path: string) {
    this.#database = openIndexDatabase(path);
    this.#statements = prepareStatements(this.#database);
  }

  /** Tells what is in the folder now. What was there and has gone is forgotten. */
  updateFolder(path: string, entries: readonly FolderEntry[]): void {
    inTransaction(this.#database, () => {
      const folder = this.#folderId(path);
      const known = new Map(
        this.#statements.listFolder.all(folder).map((row) => [String(row.name), row]),
      );
      for (const entry of entries) {
        const row = known.get(entry.name);
        known.delete(entry.name);
        const isSame =
          row?.changed === entry.changed &&
          row.size === entry.size &&
          (row.kind === folderKind) === entry.isFolder;
        if (!isSame) this.#put(folder, entry);
      }
      for (const [name, { id, kind }] of known) {
        this.#remove(Number(id));
        if (kind === folderKind) this.#removeTree(join(path, name));
      }
    });
  }

  updateEntry(path: string, entry: FolderEntry): void {
    inTransaction(this.#database, () => this.#put(this.#folderId(path), entry));
  }

  /** What stood there has gone, with all that was in it. */
  removeEntry(path: string, name: string): void {
    inTransaction(this.#database, () => {
      const row = this.#statements.findFile.get(path, name);
      if (!row) return;
      this.#remove(Number(row.id));
      if (row.kind === folderKind) this.#removeTree(join(path, name));
    });
  }

  /** Forgets everything that lies in none of these folders. */
  keepOnly(roots: readonly string[]): void {
    if (roots.length === 0) {
      this.#clear();
      return;
    }
    const others = this.#statements.listFolders
      .all()
      .filter(({ path }) => !roots.some((root) => isWithin(root, String(path))));
    if (others.length === 0) return;
    inTransaction(this.#database, () => {
      for (const { id } of others) this.#removeFolder(Number(id));
      forgetDeletedWords(this.#database, ['names', 'texts']);
    });
    eraseDeleted(this.#database);
    this.#hasFormerWords = false;
  }

  /** Erases from the disk what files no longer say. False when that was nothing. */
  eraseFormerWords(): boolean {
    if (!this.#hasFormerWords) return false;
    inTransaction(this.#database, () => forgetDeletedWords(this.#database, ['names', 'texts']));
    eraseDeleted(this.#database);
    this.#hasFormerWords = false;
    return true;
  }

  #clear(): void {
    if (!this.#statements.listFolders.get()) return;
    inTransaction(this.#database, () =>
      this.#database.exec(`
        DELETE FROM files;
        DELETE FROM folders;
        INSERT INTO names (names) VALUES ('delete-all');
        INSERT INTO texts (texts) VALUES ('delete-all');
      `),
    );
    eraseDeleted(this.#database);
  }

  /** Files whose text isn't in the index yet, the latest first. */
  unreadFiles(limit: number): UnreadFile[] {
    return this.#statements.listUnread.all(attemptLimit, limit).map((row) => ({
      id: Number(row.id),
      folder: String(row.folder),
      name: String(row.name),
      changed: Number(row.changed),
      attempts: Number(row.attempts),
    }));
  }

  /** A file whose reading ends the process isn't read for ever. */
  beginReading(files: readonly UnreadFile[]): void {
    inTransaction(this.#database, () => {
      for (const { id } of files) this.#statements.countAttempt.run(id);
    });
  }

  /**
   * Takes each text only for the file as it was when it was read. Best with many at once: one by one, the
   * disk has to write a hundred times as much as they say.
   */
  setTexts(texts: readonly FileText[]): void {
    inTransaction(this.#database, () => {
      for (const { file, text } of texts) {
        // Ids are given again: another file may have it by now.
        const { changes } = this.#statements.finishReading.run(file.id, file.name, file.changed);
        if (changes === 0) continue;
        this.#hasFormerWords ||= this.#statements.removeText.run(file.id).changes > 0;
        this.#statements.addText.run(file.id, textForIndex(`${file.name} ${text}`));
      }
    });
  }

  [Symbol.dispose](): void {
    this.#database.close();
  }

  #folderId(path: string): number {
    const id = this.#statements.findFolder.get(path)?.id;
    return Number(id ?? this.#statements.addFolder.run(path).lastInsertRowid);
  }

  #put(folder: number, { name, isFolder, size, changed }: FolderEntry): void {
    const kind = isFolder ? folderKind : (fileKindOf(name)?.kind ?? null);
    const attempts = !isFolder && hasReadableText(name, size) ? 0 : null;
    const known = this.#statements.findInFolder.get(folder, name);
    if (known?.kind === kind) {
      // The former text stays until the new one is read.
      this.#statements.changeFile.run(size, changed, attempts, Number(known.id));
      return;
    }
    if (known) this.#remove(Number(known.id));
    const key = foldText(name);
    const file = [folder, name, key, kind, size, changed, attempts];
    const { lastInsertRowid: id } = this.#statements.addFile.run(...file);
    this.#statements.addName.run(id, key);
  }

  #removeTree(path: string): void {
    for (const { id } of this.#statements.listTree.all(path, ...pathsBelow(path))) {
      this.#removeFolder(Number(id));
    }
  }

  #removeFolder(folder: number): void {
    for (const { id } of this.#statements.listFolder.all(folder)) this.#remove(Number(id));
    this.#statements.removeFolder.run(folder);
  }

  #remove(id: number): void {
    this.#statements.removeFile.run(id);
    this.#statements.removeName.run(id);
    this.#statements.removeText.run(id);
    this.#hasFormerWords = true;
  }
}

function prepareStatements(database: DatabaseSync) {
  const prepare = (sql: string) => database.prepare(sql);
  return {
    findFolder: prepare('SELECT id FROM folders WHERE path = ?'),
    addFolder: prepare('INSERT INTO folders (path) VALUES (?)'),
    removeFolder: prepare('DELETE FROM folders WHERE id = ?'),
    listFolders: prepare('SELECT id, path FROM folders'),
    listTree: prepare('SELECT id FROM folders WHERE path = ? OR (path > ? AND path < ?)'),
    listFolder: prepare('SELECT id, name, kind, size, changed FROM files WHERE folder = ?'),
    findInFolder: prepare('SELECT id, kind FROM files WHERE folder = ? AND name = ?'),
    findFile: prepare(
      'SELECT id, kind FROM files WHERE folder = (SELECT id FROM folders WHERE path = ?) AND name = ?',
    ),
    addFile: prepare(
      'INSERT INTO files (folder, name, key, kind, size, changed, attempts) VALUES (?, ?, ?, ?, ?, ?, ?)',
    ),
    changeFile: prepare('UPDATE files SET size = ?, changed = ?, attempts = ? WHERE id = ?'),
    removeFile: prepare('DELETE FROM files WHERE id = ?'),
    addName: prepare('INSERT INTO names (rowid, key) VALUES (?, ?)'),
    removeName: prepare('DELETE FROM names WHERE rowid = ?'),
    addText: prepare('INSERT INTO texts (rowid, text) VALUES (?, ?)'),
    removeText: prepare('DELETE FROM texts WHERE rowid = ?'),
    listUnread: prepare(`
      SELECT files.id, folders.path AS folder, name, changed, attempts
      FROM files JOIN folders ON folders.id = files.folder
      WHERE attempts IS NOT NULL AND attempts < ?
      ORDER BY changed DESC LIMIT ?
    `),
    countAttempt: prepare('UPDATE files SET attempts = attempts + 1 WHERE id = ?'),
    finishReading: prepare(
      'UPDATE files SET attempts = NULL WHERE id = ? AND name = ? AND changed = ?',
    ),
  };
}
