/** Files of this machine that were dropped, pasted or chosen. */
export interface DroppedFiles {
  folders: readonly DroppedFolder[];
  /** The files that lay in no folder. */
  files: readonly LocalFile[];
}

/** Large folders take a while to be read. */
export type IncomingFiles = DroppedFiles | Promise<DroppedFiles>;

export interface DroppedFolder {
  name: string;
  files: readonly LocalFile[];
}

export interface LocalFile {
  file: File;
  /** From the folder that was dropped, with its name: "Plans/Older/One.md". The name for others. */
  path: string;
}

export function looseFiles(files: Iterable<File>): DroppedFiles {
  return { folders: [], files: [...files].map((file) => ({ file, path: file.name })) };
}

/** What was chosen as a folder: each file tells the way to it. */
export function filesOfChosenFolder(files: Iterable<File>): DroppedFiles {
  const all = [...files].map((file) => ({ file, path: file.webkitRelativePath || file.name }));
  const folders = Map.groupBy(all, ({ path }) => path.split('/')[0] ?? '');
  return {
    folders: [...folders].map(([name, inside]) => ({ name, files: inOrder(inside) })),
    files: [],
  };
}

/**
 * Everything that a drop brings, with what is in its folders. Call it while the drop is being handled:
 * a moment later the browser has forgotten what it was. What can't be read is left out, so this never
 * fails.
 */
export async function expandDroppedFolders({ items, files }: DataTransfer): Promise<DroppedFiles> {
  const dropped = [...items].flatMap((item) => {
    const entry = item.kind === 'file' ? item.webkitGetAsEntry() : null;
    const file = item.kind === 'file' ? item.getAsFile() : null;
    return entry || file ? [{ entry, file }] : [];
  });
  if (dropped.length === 0) return looseFiles(files);
  const folders = dropped.flatMap(({ entry }) => (isFolder(entry) ? entry : []));
  return {
    ...looseFiles(dropped.flatMap(({ entry, file }) => (isFolder(entry) || !file ? [] : file))),
    folders: await Promise.all(
      folders.map(async (folder) => ({
        name: folder.name,
        files: inOrder(await readFolder(folder, folder.name)),
      })),
    ),
  };
}

/** Browsers tell them in any order. */
function inOrder(files: readonly LocalFile[]): LocalFile[] {
  return files.toSorted((one, other) =>
    one.path.localeCompare(other.path, undefined, { numeric: true }),
  );
}

function isFolder(entry: FileSystemEntry | null): entry is FileSystemDirectoryEntry {
  return entry?.isDirectory === true;
}

async function readFolder(folder: FileSystemDirectoryEntry, path: string): Promise<LocalFile[]> {
  try {
    const entries = await listEntries(folder);
    const files = await Promise.all(
      entries.map(async (entry) => {
        const place = `${path}/${entry.name}`;
        if (isFolder(entry)) return readFolder(entry, place);
        const file = await readFile(entry as FileSystemFileEntry).catch(() => undefined);
        return file ? [{ file, path: place }] : [];
      }),
    );
    return files.flat();
  } catch {
    return [];
  }
}

async function listEntries(folder: FileSystemDirectoryEntry): Promise<FileSystemEntry[]> {
  const reader = folder.createReader();
  const entries: FileSystemEntry[] = [];
  while (true) {
    // A hundred at most, then nothing when there are no more.
    const some = await new Promise<FileSystemEntry[]>((resolve, reject) => {
      reader.readEntries(resolve, reject);
    });
    if (some.length === 0) return entries;
    entries.push(...some);
  }
}

function readFile(entry: FileSystemFileEntry): Promise<File> {
  return new Promise((resolve, reject) => {
    entry.file(resolve, reject);
  });
}
