import { decodeText } from '#runtime/text/decode-text.ts';
import { readFileText } from '../agents/read-file-text.ts';
import { mediaTypeOf } from '../files/media-types.ts';
import { sharedLinkTo } from '../files/shared-links.ts';
import { isWithin, nameOf } from '../files/stored-entry.ts';
import { isWebDocument, textOfWebDocument } from '../files/web-document.ts';
import type { Store } from '../store/store.ts';
import type { WorkspaceItem } from './generate-items.ts';
import { ownerOfFile } from './own-files.ts';
import { people } from './people.ts';
import { projects } from './projects.ts';

/** What somebody has done to a file or folder of the team. */
export interface ChangedFile {
  /** The number of the last change, which no other file has. */
  revision: number;
  /** Where it was before the first change, if it was there. */
  formerPath: string | undefined;
  /** As it is now, unless it is deleted. */
  present?: PresentFile;
}

export interface PresentFile {
  id: string;
  kind: 'file' | 'folder';
  path: string;
  author: string;
  /** Undefined for what is the team's. */
  owner: string | undefined;
  time: number;
  /** False where it has only got another name or place. */
  isWritten: boolean;
  /** Absent for what holds no text. */
  text: string | undefined;
}

/** The newest change of files; 0 where there are none. */
export function newestFileChange(store: Store): number {
  const hasFiles = store.prepare(`SELECT 1 FROM sqlite_master WHERE name = 'file_changes'`).get();
  if (!hasFiles) return 0;
  return Number(store.prepare('SELECT max(revision) AS newest FROM file_changes').get()?.newest);
}

/** Oldest first. What the team's folder has held from the beginning was done by nobody who can sign in. */
export function changedFiles(store: Store, after: number): ChangedFile[] {
  const changes = store
    .prepare(
      `SELECT revision, operation, file, path, old_path, author, time FROM file_changes
       WHERE revision > ? AND uid IS NOT NULL ORDER BY revision`,
    )
    .all(after);
  return [...Map.groupBy(changes, ({ file }) => String(file))].map(([id, own]) => {
    const [first, last] = [own[0], own.at(-1)];
    const isNew = first?.operation === 'add' || first?.operation === 'restore';
    const changed = {
      revision: Number(last?.revision),
      formerPath: isNew ? undefined : String(first?.old_path ?? first?.path),
    };
    const entry = store.prepare('SELECT path, kind FROM file_entries WHERE id = ?').get(id);
    if (!entry) return changed;
    const path = String(entry.path);
    const present: PresentFile = {
      id,
      kind: entry.kind === 'folder' ? 'folder' : 'file',
      path,
      author: String(last?.author),
      owner: ownerOfFile(id, path, store),
      time: Number(last?.time),
      isWritten: own.some(({ operation }) => operation !== 'rename' && operation !== 'move'),
      text: isText(path) ? readText(id, path, store) : undefined,
    };
    return { ...changed, present };
  });
}

/** @param known the same file as it was, of which more may be known than its text */
export function itemOfFile(file: PresentFile, known: WorkspaceItem | undefined): WorkspaceItem {
  const { id, kind, path, text } = file;
  const person = people.find(({ name }) => name === file.author);
  const written = {
    body: text ?? known?.body ?? '',
    author: person ?? { accountId: '', name: file.author, email: '', jobTitle: '' },
    updatedAt: file.time,
  };
  const project = projects.find(({ name }) => isWithin(`/Projects/${name}`, path));
  return {
    id,
    app: 'havlund',
    kind,
    createdAt: file.time,
    // Pictures and recordings would be shown as those of the sample company are.
    ...(text !== undefined && { mimeType: mediaTypeOf(path) }),
    // Links to it stay as they are.
    url: sharedLinkTo({ kind, path }),
    ...written,
    ...known,
    ...(file.isWritten && written),
    title: nameOf(path),
    path,
    isUserWork: true,
    owner: file.owner,
    project: project?.name ?? known?.project ?? '',
  };
}

/** Bytes. Whoever asks the cloud something else waits while it reads. */
const readLimit = 5_000_000;

/**
 * What a document says whose words aren't plain text, such as a letter or a plan. Undefined when nobody can read it, or
 * when it was written anew meanwhile.
 */
export async function readDocument(
  { id, path }: PresentFile,
  store: Store,
): Promise<string | undefined> {
  if (!/\.(?:docx|pdf|pptx|rtf|xlsx)$/i.test(path)) return undefined;
  const newest = () =>
    store
      .prepare(
        'SELECT revision, contents FROM file_states WHERE file = ? ORDER BY revision DESC LIMIT 1',
      )
      .get(id);
  const state = newest();
  if (!(state?.contents instanceof Uint8Array) || state.contents.length > readLimit) {
    return undefined;
  }
  const text = await readFileText(nameOf(path), state.contents).catch(() => undefined);
  return newest()?.revision === state.revision ? text : undefined;
}

function isText(path: string): boolean {
  return mediaTypeOf(path).startsWith('text/');
}

function readText(id: string, path: string, store: Store): string | undefined {
  const row = store
    .prepare('SELECT contents FROM file_states WHERE file = ? ORDER BY revision DESC LIMIT 1')
    .get(id);
  if (!(row?.contents instanceof Uint8Array)) return undefined;
  const text = decodeText(row.contents);
  return isWebDocument(path) ? textOfWebDocument(text) : text;
}
