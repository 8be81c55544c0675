/*
 * Keeps the files of the workspace in SQLite and serves them through the file routes and a page
 * for previews. An upload adds a row and changes none, so the newest revision of a path is the
 * file and the older rows are its history. Folders aren't stored: they exist as far as the path of
 * some file runs through them. A revision is an integer in the table and the same number in
 * hexadecimal, as `rev`, outside.
 */
import type { FileRecord } from '#api/records/file.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import type { Store } from '../store/store.ts';
import { contentsOf } from '../workspace/sample-files.ts';
import { Workspace } from '../workspace/workspace.ts';

interface StoredFile extends FileRecord {
  path_display: string;
  rev: string;
}

/** The team's folder with all earlier states of its files. */
class Files {
  readonly #store: Store;

  constructor(store: Store) {
    this.#store = store;
  }

  prepare(): void {
    this.#store.database.exec(`
      CREATE TABLE IF NOT EXISTS file_revisions (
        revision INTEGER PRIMARY KEY, path TEXT NOT NULL, modified TEXT NOT NULL, contents BLOB
      );
      CREATE INDEX IF NOT EXISTS file_revisions_by_path ON file_revisions (path, revision);
    `);
    // The sample goes only into an empty table, so later starts keep what has been uploaded. It is
    // read from the workspace, which must have been prepared before.
    const isFilled = this.#store.prepare('SELECT 1 FROM file_revisions LIMIT 1').get();
    if (isFilled) return;
    for (const item of new Workspace(this.#store).list([], 1000)) {
      if (item.path) this.write(item.path, contentsOf(item), new Date(item.updatedAt));
    }
  }

  write(path: string, contents: Uint8Array, modified = new Date()): StoredFile {
    const revision = this.#store.nextRevision();
    this.#store
      .prepare('INSERT INTO file_revisions VALUES (?, ?, ?, ?)')
      .run(revision, path, modified.toISOString(), contents);
    // The row just written is the first one here only as long as `nextRevision` keeps rising.
    return this.revisionsOf(path)[0] as StoredFile;
  }

  /** Newest first. */
  revisionsOf(path: string, limit = 100): StoredFile[] {
    return this.#store
      .prepare(
        `SELECT revision, path, modified, length(contents) AS size FROM file_revisions
         WHERE path = ? COLLATE NOCASE ORDER BY revision DESC LIMIT ?`,
      )
      .all(path, limit)
      .map(toFile);
  }

  /** The newest state of every file below a folder. */
  below(folder: string): StoredFile[] {
    // The slash at the end keeps "/Projects" from matching "/Projects 2/a.md". A path that already
    // ends with one gets no second.
    const prefix = folder.replace(/\/?$/, '/').toLowerCase();
    // With a single `max`, SQLite takes the other columns from the row that holds the maximum, so
    // size and date belong to the newest revision.
    return this.#store
      .prepare(
        `SELECT max(revision) AS revision, path, modified, length(contents) AS size
         FROM file_revisions GROUP BY path ORDER BY path`,
      )
      .all()
      .map(toFile)
      .filter(({ path_display }) => path_display.toLowerCase().startsWith(prefix));
  }

  contentsOf(rev: string): Uint8Array<ArrayBuffer> {
    const row = this.#store
      .prepare('SELECT contents FROM file_revisions WHERE revision = ?')
      .get(BigInt(`0x${rev}`));
    if (!(row?.contents instanceof Uint8Array)) throw notFound();
    return new Uint8Array(row.contents);
  }

  findRevision(rev: string): StoredFile | undefined {
    // Fifteen hexadecimal digits are at most 60 bits, which fit SQLite's signed 64-bit integer.
    // Text that isn't hexadecimal would make `BigInt` throw instead of being answered as not
    // found.
    if (!/^[\da-f]{1,15}$/.test(rev)) return undefined;
    const row = this.#store
      .prepare(
        'SELECT revision, path, modified, length(contents) AS size FROM file_revisions WHERE revision = ?',
      )
      .get(BigInt(`0x${rev}`));
    return row && toFile(row);
  }
}

export const files: CloudPart = {
  prepare(store) {
    new Files(store).prepare();
  },

  routes: {
    filesUpload({ path, contents, mode }, { store }) {
      checkArgument(/^\/[^/]/.test(path), 'path begins with "/"');
      const all = new Files(store);
      const [newest] = all.revisionsOf(path, 1);
      // If there is no file yet, no revision can match, so an update is refused as well. Nothing
      // is awaited between this check and the write, so no other request of this process gets in
      // between.
      if (mode['.tag'] === 'update' && newest?.rev !== mode.update) {
        throw new CloudError('path', 409, { reason: { '.tag': 'conflict' } });
      }
      // Keeps the spelling under which the file is already stored. `below` groups by exact path,
      // so another capitalization would count there as a second file.
      return all.write(newest?.path_display ?? path, contents);
    },

    filesDownload({ path }, { store }) {
      const all = new Files(store);
      const file = path.startsWith('rev:')
        ? all.findRevision(path.slice('rev:'.length))
        : all.revisionsOf(path, 1)[0];
      if (!file) throw notFound();
      return { ...file, fileBlob: new Blob([all.contentsOf(file.rev)]) };
    },

    filesGetMetadata({ path }, { store }) {
      const all = new Files(store);
      const [file] = all.revisionsOf(path, 1);
      if (file) return { '.tag': 'file', ...file };
      if (all.below(path).length === 0) throw notFound();
      return folderAt(path);
    },

    filesListFolder({ path }, { store }) {
      const prefix = path.replace(/\/?$/, '/');
      const folders = new Set<string>();
      // For "/Projects" and the file "/Projects/Tidewatch dashboard/Decisions.md", the slash in
      // `rest` is at 19, so "/Projects/Tidewatch dashboard" goes into the set, where its other
      // files add nothing. A file without a slash in `rest` lies directly in this folder.
      const entries = new Files(store).below(path).flatMap((file) => {
        const rest = file.path_display.slice(prefix.length);
        const end = rest.indexOf('/');
        if (end >= 0) folders.add(prefix + rest.slice(0, end));
        return end < 0 ? [{ '.tag': 'file' as const, ...file }] : [];
      });
      return { entries: [...[...folders].map(folderAt), ...entries], cursor: '', has_more: false };
    },

    filesListRevisions({ path, limit }, { store }) {
      const entries = new Files(store).revisionsOf(path, limit);
      if (entries.length === 0) throw notFound();
      return { entries };
    },
  },

  pages: {
    /** Images of the workspace by the ids of their items. Only for those who are signed in. */
    '/previews/': ({ url }, context) => {
      const id = decodeURIComponent(new URL(url).pathname.slice('/previews/'.length));
      const item = signedInWorkspace(context).find(id);
      if (item?.mimeType !== 'image/png') throw new CloudError('not_found', 404);
      const metadata = { name: item.title, mime_type: item.mimeType };
      return new Response(contentsOf(item), {
        headers: { 'content-type': 'image/png', 'x-havlund-metadata': JSON.stringify(metadata) },
      });
    },
  },
};

/**
 * Has to read `user`, since a page that doesn't is served to strangers too.
 */
function signedInWorkspace({ user, store }: RequestContext): Workspace {
  checkArgument(user, 'a signed-in user');
  return new Workspace(store);
}

function toFile(row: Record<string, unknown>): StoredFile {
  const path = String(row.path);
  // Revision 26 becomes "1a", which `findRevision` turns back into 26.
  const rev = BigInt(String(row.revision)).toString(16);
  return {
    id: `id:${path.toLowerCase()}`,
    name: path.slice(path.lastIndexOf('/') + 1),
    path_display: path,
    path_lower: path.toLowerCase(),
    rev,
    size: Number(row.size),
    server_modified: String(row.modified),
    client_modified: String(row.modified),
  };
}

function folderAt(path: string) {
  return {
    '.tag': 'folder' as const,
    id: `id:${path.toLowerCase()}`,
    name: path.slice(path.lastIndexOf('/') + 1),
    path_display: path,
    path_lower: path.toLowerCase(),
  };
}

function notFound(): CloudError {
  return new CloudError('path', 409, { path: { '.tag': 'not_found' } });
}
