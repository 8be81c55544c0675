import { lstatSync } from 'node:fs';
import { basename, dirname, join, resolve } from 'node:path';
import { setImmediate as nextTurn, setTimeout as wait } from 'node:timers/promises';
import { rawPath, readFileNames, unreadable } from '#runtime/linux/raw-path.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isDatabaseDamage } from '#runtime/storage/node/kv-database.ts';
import { isWithin } from '../../search-folders.ts';
import type { FileIndexWriter, FileText, FolderEntry, UnreadFile } from './file-index-writer.ts';
import type { FileReader } from './file-reader.ts';
import { FolderWatches } from './folder-watches.ts';
import { followFolders } from './follow-folders.ts';
import { readText } from './read-text.ts';

export interface FileIndexerOptions {
  /** The index, though it took the folders, turns out to be beyond repair. */
  onDamage?: () => void;
  /** Reads the texts; in this thread when absent. */
  reader?: FileReader | undefined;
  /** Milliseconds between two looks at whether the folders themselves have gone or come back. */
  returnLookIntervalMs?: number;
}

/** Milliseconds. Changes come in bursts: those of one are looked at together. */
const changeDelayMs = 200;

/** Milliseconds without a change after which a file counts as written. */
const quietMs = 1000;

/** Milliseconds between two looks at everything, for what no watch has told. */
const fullLookIntervalMs = 30 * 60_000;

/** The same after a failure, such as a full disk: what was to be written then is missing. */
const retryDelayMs = 60_000;

/**
 * Changes that come at once. The system keeps twice as many until they are read, and drops all others
 * without a word: after so many, as when a large folder was deleted, some may be missing.
 */
const mostCertainChanges = 8192;

/** Milliseconds until the look at everything that finds those. */
const lostChangesDelayMs = 2000;

/** Milliseconds after which the words of deleted files are erased again: all others are written anew. */
const eraseIntervalMs = 24 * 60 * 60_000;

/** Files whose texts are written together. Some of them may still be written to. */
const unreadFilesAtATime = 50;

/** Texts are written earlier when so much waits in memory, in characters, or so long, in milliseconds. */
const mostWaitingText = 2_000_000;
const longestWaitMs = 2000;

/** Thousands of files that nobody looks for by name. */
const ignoredFolders = new Set(['node_modules', '__pycache__', 'lost+found']);

/** Folders of what the system only shows as files, and changes all the time. */
const systemFolders = new Set(['/dev', '/proc', '/run', '/sys']);

const log = tagged('native/linux/file-index');

/**
 * Keeps the index like the folders: looks at all of them at the start, then at what changes. First
 * come the names, then the texts.
 *
 * It reads without leaving its thread: the threads that read for all others have better things to do.
 * So what it finds in a folder is still true when it writes it down.
 */
export class FileIndexer implements Disposable {
  readonly #writer: FileIndexWriter;
  readonly #onDamage: () => void;
  readonly #reader: FileReader;
  readonly #returnLookIntervalMs: number;
  readonly #watches = new FolderWatches((folder, name) => this.#noteChange(folder, name));
  #roots: readonly string[] = [];
  #returns: Disposable | undefined;
  /** Names by their folders; "" stands for all of the folder. */
  #changes = new Map<string, Set<string>>();
  #changeTimer: NodeJS.Timeout | undefined;
  /** Of those that the system has told at once, also where they need no look. */
  #changeCount = 0;
  #hasLostChanges = false;
  #fullLookTimer: NodeJS.Timeout | undefined;
  #textTimer: NodeJS.Timeout | undefined;
  #isReadingTexts = false;
  #erasedAt = Number.NEGATIVE_INFINITY;

  constructor(
    writer: FileIndexWriter,
    {
      onDamage = () => {},
      reader = { read: readText, rest() {} },
      returnLookIntervalMs = 10_000,
    }: FileIndexerOptions = {},
  ) {
    this.#writer = writer;
    this.#onDamage = onDamage;
    this.#reader = reader;
    this.#returnLookIntervalMs = returnLookIntervalMs;
  }

  /**
   * Resolves when all names below these folders are in the index, and those of no others. After a
   * failure it has to be called again.
   */
  async setFolders(folders: readonly string[]): Promise<void> {
    const paths = [...new Set(folders.map((folder) => resolve(folder)))];
    // A folder in another one comes with that.
    this.#roots = paths.filter(
      (path) => !paths.some((other) => other !== path && isWithin(other, path)),
    );
    this.#watches.keepOnly(this.#roots);
    this.#writer.keepOnly(this.#roots);
    this.#returns?.[Symbol.dispose]();
    this.#returns = followFolders(this.#roots, this.#returnLookIntervalMs, (folder) => {
      if (this.#roots.includes(folder)) {
        this.#watches.remove(folder);
        this.#noteChange(folder, null);
      } else if (this.#roots.some((root) => leadsTo(root, folder))) {
        this.#noteChange(dirname(folder), basename(folder));
      }
    });
    await this.#lookAtEverything();
  }

  [Symbol.dispose](): void {
    this.#roots = [];
    this.#returns?.[Symbol.dispose]();
    this.#watches.keepOnly([]);
    for (const timer of [this.#changeTimer, this.#fullLookTimer, this.#textTimer]) {
      clearTimeout(timer);
    }
    this.#reader.rest();
  }

  async #lookAtEverything(): Promise<void> {
    const roots = this.#roots;
    clearTimeout(this.#fullLookTimer);
    this.#hasLostChanges = false;
    for (const root of roots) {
      await this.#lookAtTree(root);
      // Another choice of folders has its own look.
      if (this.#roots !== roots) return;
    }
    const isDue = performance.now() - this.#erasedAt > eraseIntervalMs;
    if (isDue && this.#writer.eraseFormerWords()) this.#erasedAt = performance.now();
    // Some may have been lost meanwhile.
    this.#lookAgainIn(this.#hasLostChanges ? lostChangesDelayMs : fullLookIntervalMs);
    this.#readTexts().catch(this.#recover);
  }

  #lookAgainIn(delayMs: number): void {
    clearTimeout(this.#fullLookTimer);
    if (this.#roots.length === 0) return;
    this.#fullLookTimer = setTimeout(() => this.#lookAtEverything().catch(this.#recover), delayMs);
  }

  readonly #recover = (error: unknown): void => {
    log.errorLocal('Files could not be indexed', error);
    if (isDatabaseDamage(error)) this.#onDamage();
    else this.#lookAgainIn(retryDelayMs);
  };

  async #lookAtTree(root: string): Promise<void> {
    const folders = [root];
    for (let folder = folders.pop(); folder; folder = folders.pop()) {
      if (!this.#isWanted(folder)) return;
      if (systemFolders.has(folder)) continue;
      // Before its contents are read, or a change in between would be missed.
      this.#watches.add(folder);
      const entries = readFolder(folder);
      this.#writer.updateFolder(folder, entries);
      for (const { name, isFolder } of entries) if (isFolder) folders.push(join(folder, name));
      await nextTurn();
    }
  }

  #isWanted(path: string): boolean {
    return this.#roots.some((root) => isWithin(root, path));
  }

  #noteChange(folder: string, name: string | null): void {
    this.#countChange();
    if (name !== null && isIgnored(name)) return;
    const names = this.#changes.get(folder) ?? new Set();
    this.#changes.set(folder, names.add(name?.includes(unreadable) ? '' : (name ?? '')));
    this.#changeTimer ??= setTimeout(() => {
      this.#changeTimer = undefined;
      this.#lookAtChanges().catch(this.#recover);
    }, changeDelayMs);
  }

  #countChange(): void {
    if (this.#changeCount === 0) {
      setImmediate(() => {
        this.#changeCount = 0;
      });
    }
    this.#changeCount += 1;
    if (this.#changeCount <= mostCertainChanges || this.#hasLostChanges) return;
    this.#hasLostChanges = true;
    this.#lookAgainIn(lostChangesDelayMs);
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
    if (!this.#isWanted(folder)) return;
    const path = join(folder, name);
    const entry = readEntry(folder, name);
    // Also of a folder that is there: it may be another one than before.
    this.#watches.remove(path);
    if (!entry) {
      this.#writer.removeEntry(folder, name);
      return;
    }
    this.#writer.updateEntry(folder, entry);
    if (entry.isFolder) await this.#lookAtTree(path);
  }

  /** One file at a time, with pauses as long as the work: the machine has other things to do. */
  async #readTexts(): Promise<void> {
    if (this.#isReadingTexts) return;
    this.#isReadingTexts = true;
    clearTimeout(this.#textTimer);
    try {
      while (this.#roots.length) {
        const unread = this.#writer.unreadFiles(unreadFilesAtATime);
        const files = unread.filter(({ changed }) => Math.abs(Date.now() - changed) > quietMs);
        const [first] = files;
        if (!first) {
          if (unread.length) {
            this.#textTimer = setTimeout(() => this.#readTexts().catch(this.#recover), quietMs);
          }
          return;
        }
        // One that may have ended the process is read alone, or it would take others with it again.
        await this.#readLot(first.attempts ? [first] : files.filter((file) => !file.attempts));
      }
    } finally {
      this.#isReadingTexts = false;
      this.#reader.rest();
    }
  }

  async #readLot(files: readonly UnreadFile[]): Promise<void> {
    this.#writer.beginReading(files);
    let texts: FileText[] = [];
    let length = 0;
    let writtenAt = performance.now();
    const write = () => {
      const wanted = texts.filter(({ file }) => this.#isWanted(file.folder));
      // Without folders there may be no index any more.
      if (wanted.length) this.#writer.setTexts(wanted);
      texts = [];
      length = 0;
      writtenAt = performance.now();
    };
    for (const file of files) {
      if (!this.#isWanted(file.folder)) continue;
      const start = performance.now();
      const text = await this.#reader.read(file.folder, file.name);
      texts.push({ file, text });
      length += text.length;
      if (length > mostWaitingText || performance.now() - writtenAt > longestWaitMs) write();
      await wait(performance.now() - start);
    }
    write();
  }
}

/** Empty when the folder can't be read. */
function readFolder(folder: string): FolderEntry[] {
  let names: string[];
  try {
    names = readFileNames(folder);
  } catch {
    return [];
  }
  return names.flatMap((name) => (isIgnored(name) ? [] : (readEntry(folder, name) ?? [])));
}

/**
 * Undefined when there is nothing, or nothing that may be looked at. Links aren't followed: they may
 * lead out of the folder.
 */
function readEntry(folder: string, name: string): FolderEntry | undefined {
  try {
    const stats = lstatSync(rawPath(join(folder, name)));
    return {
      name,
      isFolder: stats.isDirectory(),
      size: stats.isFile() ? stats.size : 0,
      changed: Math.trunc(stats.mtimeMs),
    };
  } catch {
    return undefined;
  }
}

/** Whether who looks through the first folder comes to the other one. */
function leadsTo(root: string, folder: string): boolean {
  if (!isWithin(root, folder)) return false;
  for (let path = folder; path !== root; path = dirname(path)) {
    if (isIgnored(basename(path)) || systemFolders.has(path)) return false;
  }
  return true;
}

function isIgnored(name: string): boolean {
  return name.startsWith('.') || ignoredFolders.has(name);
}
