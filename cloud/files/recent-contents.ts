import type { Store } from '../store/store.ts';
import { CloudFiles } from './cloud-files.ts';
import type { StoredEntry } from './stored-entry.ts';

interface Recent {
  contents: Uint8Array<ArrayBuffer>;
  forget: ReturnType<typeof setTimeout>;
}

/** By store, and by the revision of the file: what it held then never changes. */
const recent = new WeakMap<Store, Map<string, Recent>>();

/** How many files are kept, and for how many milliseconds after somebody has last asked for them. */
const [mostFiles, lifetime] = [4, 60_000];

/**
 * What a file holds, for reading only. Players ask for a film in many parts. The store reads all of it for each,
 * which takes seconds for a long one, and nobody else is answered meanwhile.
 */
export function readContents(file: StoredEntry, store: Store): Uint8Array<ArrayBuffer> {
  const { rev = '' } = file;
  const files = recent.get(store) ?? new Map<string, Recent>();
  recent.set(store, files);
  const known = files.get(rev);
  clearTimeout(known?.forget);
  const contents = known?.contents ?? new CloudFiles(store).read(file);
  const forget = setTimeout(() => files.delete(rev), lifetime);
  forget.unref();
  files.delete(rev);
  files.set(rev, { contents, forget });
  const [oldest = ''] = files.keys();
  if (files.size > mostFiles) {
    clearTimeout(files.get(oldest)?.forget);
    files.delete(oldest);
  }
  return contents;
}
