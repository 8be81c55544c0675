import { type FSWatcher, watch } from 'node:fs';
import { tagged } from '#runtime/logging/logger.ts';
import { isWithin } from '../../search-folders.ts';

const log = tagged('native/linux/file-index');

/** Watches many folders, each by itself: the system tells of changes only so. */
export class FolderWatches {
  readonly #watchers = new Map<string, FSWatcher>();
  readonly #changed: (folder: string, name: string | null) => void;
  #isFull = false;

  /** Calls back with the name of what has changed in a folder; null when the system doesn't say. */
  constructor(changed: (folder: string, name: string | null) => void) {
    this.#changed = changed;
  }

  add(folder: string): void {
    if (this.#isFull || this.#watchers.has(folder)) return;
    try {
      const watcher = watch(folder, (_event, name) => this.#changed(folder, name));
      // The folder has gone, which its parent tells as well.
      watcher.on('error', () => this.#close(folder));
      this.#watchers.set(folder, watcher);
    } catch (error) {
      // Users share a number of watches that the system sets. What isn't watched is looked at again
      // from time to time.
      this.#isFull = error instanceof Error && 'code' in error && error.code === 'ENOSPC';
      if (this.#isFull) log.warnRemoteNoPii('The system allows no more watched folders');
    }
  }

  /** With all folders in it. */
  remove(folder: string): void {
    for (const path of [...this.#watchers.keys()]) if (isWithin(folder, path)) this.#close(path);
  }

  keepOnly(roots: readonly string[]): void {
    for (const path of [...this.#watchers.keys()]) {
      if (!roots.some((root) => isWithin(root, path))) this.#close(path);
    }
  }

  #close(folder: string): void {
    this.#watchers.get(folder)?.close();
    this.#watchers.delete(folder);
    this.#isFull = false;
  }
}
