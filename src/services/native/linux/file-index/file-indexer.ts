import { lstat, readdir } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { tagged } from '#runtime/logging/logger.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { isWithin } from '../../search-folders.ts';
import type { FileIndexWriter, FolderEntry } from './file-index-writer.ts';
import { FolderWatches } from './folder-watches.ts';
import { readText } from './read-text.ts';

/** Milliseconds. Changes come in bursts: those of one are looked at together. */
const changeDelayMs = 200;

/** Milliseconds without a change after which a file counts as written. */
const quietMs = 1000;

/** Milliseconds between two looks at everything, for what no watch has told. */
const fullLookIntervalMs = 30 * 60_000;

/** Files of one folder that are examined at a time. */
const filesAtATime = 64;

/** Some of them may still be written to. */
const unreadFilesAtATime = 20;

/** Thousands of files that nobody looks for by name. */
const ignoredFolders = new Set(['node_modules', '__pycache__', 'lost+found']);

const log = tagged('native/linux/file-index');

/**
 * Keeps the index like the folders: looks at all of them at the start, then at what changes. First
 * come the names, then the texts.
 */
export class FileIndexer implements Disposable {
  readonly #writer: FileIndexWriter;
  readonly #watches = new FolderWatches((folder, name) => this.#noteChange(folder, name));
  /** Looks at folders, one after the other. */
  readonly #looks = new SerialQueue();
  #roots: readonly string[] = [];
  /** Names by their folders; "" stands for all of the folder. */
  #changes = new Map<string, Set<string>>();
  #changeTimer: NodeJS.Timeout | undefined;
  #fullLookTimer: NodeJS.Timeout | undefined;
  #textTimer: NodeJS.Timeout | undefined;
  #isReadingTexts = false;

  constructor(writer: FileIndexWriter) {
    this.#writer = writer;
  }

  /** Resolves when all names below these folders are in the index, and those of no others. */
  async setFolders(folders: readonly string[]): Promise<void> {
    const paths = folders.map((folder) => resolve(folder));
    const roots = paths.filter((path, index) =>
      // A folder in another one comes with that.
      paths.every((other, place) => !isWithin(other, path) || (other === path && place >= index)),
    );
    this.#roots = roots;
    this.#watches.keepOnly(roots);
    this.#writer.keepOnly(roots);
    await this.#lookAtEverything();
  }

  [Symbol.dispose](): void {
    this.#roots = [];
    this.#watches.keepOnly([]);
    for (const timer of [this.#changeTimer, this.#fullLookTimer, this.#textTimer]) {
      clearTimeout(timer);
    }
  }

  async #lookAtEverything(): Promise<void> {
    const roots = this.#roots;
    clearTimeout(this.#fullLookTimer);
    // A later choice of folders makes this look idle.
    for (const root of roots) await this.#lookAtTree(root, () => this.#roots === roots);
    if (this.#roots !== roots || roots.length === 0) return;
    this.#fullLookTimer = setTimeout(
      () => this.#lookAtEverything().catch(logFailure),
      fullLookIntervalMs,
    );
    this.#readTexts().catch(logFailure);
  }

  async #lookAtTree(root: string, isWanted = () => true): Promise<void> {
    const folders = [root];
    for (let folder = folders.pop(); folder && isWanted(); folder = folders.pop()) {
      folders.push(...(await this.#lookAtFolder(folder)));
    }
  }

  /** Gives the folders in it. */
  #lookAtFolder(folder: string): Promise<string[]> {
    return this.#looks.add(async () => {
      if (!this.#isWanted(folder)) return [];
      // Before its contents are read, or a change in between would be missed.
      this.#watches.add(folder);
      const entries = await readFolder(folder);
      if (!this.#isWanted(folder)) return [];
      this.#writer.updateFolder(folder, entries);
      return entries.flatMap(({ name, isFolder }) => (isFolder ? [join(folder, name)] : []));
    });
  }

  #isWanted(path: string): boolean {
    return this.#roots.some((root) => isWithin(root, path));
  }

  #noteChange(folder: string, name: string | null): void {
    if (name !== null && isIgnored(name)) return;
    const names = this.#changes.get(folder) ?? new Set();
    this.#changes.set(folder, names.add(name ?? ''));
    this.#changeTimer ??= setTimeout(() => {
      this.#changeTimer = undefined;
      this.#lookAtChanges().catch(logFailure);
    }, changeDelayMs);
  }

  async #lookAtChanges(): Promise<void> {
    const changes = this.#changes;
    this.#changes = new Map();
    for (const [folder, names] of changes) {
      if (names.has('')) await this.#lookAtTree(folder);
      else for (const name of names) await this.#lookAtEntry(folder, name);
    }
    await this.#readTexts();
  }

  async #lookAtEntry(folder: string, name: string): Promise<void> {
    const path = join(folder, name);
    const isFolder = await this.#looks.add(async () => {
      const entry = await readEntry(folder, name);
      if (!this.#isWanted(folder)) return false;
      if (entry) this.#writer.updateEntry(folder, entry);
      else {
        this.#watches.remove(path);
        this.#writer.removeEntry(folder, name);
      }
      return entry?.isFolder;
    });
    if (isFolder) await this.#lookAtTree(path);
  }

  /** One file at a time, with pauses as long as the work: the machine has other things to do. */
  async #readTexts(): Promise<void> {
    if (this.#isReadingTexts) return;
    this.#isReadingTexts = true;
    clearTimeout(this.#textTimer);
    try {
      while (this.#roots.length) {
        const files = this.#writer.unreadFiles(unreadFilesAtATime);
        const file = files.find(({ changed }) => Math.abs(Date.now() - changed) > quietMs);
        if (!file) {
          if (files.length) {
            this.#textTimer = setTimeout(() => this.#readTexts().catch(logFailure), quietMs);
          }
          return;
        }
        const start = performance.now();
        this.#writer.beginReading(file);
        const text = await readText(file.folder, file.name);
        if (!this.#isWanted(file.folder)) continue;
        this.#writer.setText(file, text);
        await wait(performance.now() - start);
      }
    } finally {
      this.#isReadingTexts = false;
    }
  }
}

function logFailure(error: unknown): void {
  log.errorLocal('Files could not be indexed', error);
}

/** Empty when it can't be read. */
async function readFolder(folder: string): Promise<FolderEntry[]> {
  const names = (await readdir(folder).catch(() => [])).filter((name) => !isIgnored(name));
  const entries: FolderEntry[] = [];
  for (let start = 0; start < names.length; start += filesAtATime) {
    const some = names.slice(start, start + filesAtATime);
    for (const entry of await Promise.all(some.map((name) => readEntry(folder, name)))) {
      if (entry) entries.push(entry);
    }
  }
  return entries;
}

/** Undefined when there is nothing. Links aren't followed: they may lead out of the folder. */
async function readEntry(folder: string, name: string): Promise<FolderEntry | undefined> {
  const stats = await lstat(join(folder, name)).catch(() => undefined);
  return (
    stats && {
      name,
      isFolder: stats.isDirectory(),
      size: stats.isFile() ? stats.size : 0,
      changed: Math.trunc(stats.mtimeMs),
    }
  );
}

function isIgnored(name: string): boolean {
  return name.startsWith('.') || ignoredFolders.has(name);
}
