import { type FSWatcher, readFileSync, watch } from 'node:fs';
import { dirname } from 'node:path';
import { rawPath } from '#runtime/linux/raw-path.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isWithin } from '../../search-folders.ts';

const log = tagged('native/linux/file-index');

/**
 * Watches many folders, each by itself: the system tells of changes only so. It has a number of watches for
 * all programs of a user: half of them stay for the others, which fail or go blind without. What isn't
 * watched is looked at again from time to time.
 */
export class FolderWatches {
  readonly #watchers = new Map<string, FSWatcher>();
  /** The watched folders by the one that they lie in. */
  readonly #children = new Map<string, Set<string>>();
  readonly #changed: (folder: string, name: string | null) => void;
  readonly #most = watchLimit() / 2;
  #isFull = false;

  /** Calls back with the name of what has changed in a folder; null when the system doesn't say. */
  constructor(changed: (folder: string, name: string | null) => void) {
    this.#changed = changed;
  }

  add(folder: string): void {
    if (this.#isFull || this.#watchers.has(folder)) return;
    if (this.#watchers.size >= this.#most) {
      this.#noteFull();
      return;
    }
    try {
      const watcher = watch(rawPath(folder), (_event, name) => this.#changed(folder, name));
      // The folder has gone, which its parent tells as well.
      watcher.on('error', () => this.#close(folder));
      this.#watchers.set(folder, watcher);
      const parent = dirname(folder);
      this.#children.set(parent, (this.#children.get(parent) ?? new Set()).add(folder));
    } catch (error) {
      // The others have taken more than their half.
      if (error instanceof Error && 'code' in error && error.code === 'ENOSPC') this.#noteFull();
    }
  }

  #noteFull(): void {
    this.#isFull = true;
    log.warnRemoteNoPii('There are more folders than can be watched');
  }

  /** With all folders in it. Quick for what isn't watched: it is called for each file that has gone. */
  remove(folder: string): void {
    for (const child of this.#children.get(folder) ?? []) this.remove(child);
    this.#close(folder);
  }

  keepOnly(roots: readonly string[]): void {
    for (const path of [...this.#watchers.keys()]) {
      if (!roots.some((root) => isWithin(root, path))) this.#close(path);
    }
  }

  #close(folder: string): void {
    const watcher = this.#watchers.get(folder);
    if (!watcher) return;
    watcher.close();
    this.#watchers.delete(folder);
    const parent = dirname(folder);
    const siblings = this.#children.get(parent);
    siblings?.delete(folder);
    if (siblings?.size === 0) this.#children.delete(parent);
    this.#isFull = false;
  }
}

function watchLimit(): number {
  try {
    return Number(readFileSync('/proc/sys/fs/inotify/max_user_watches', 'utf8'));
  } catch {
    return Number.POSITIVE_INFINITY;
  }
}
