import { randomBytes } from 'node:crypto';
import { CloudError } from '../cloud-error.ts';
import type { Store } from '../store/store.ts';
import { CloudFiles } from './cloud-files.ts';
import type { ViewName } from './content-views.ts';
import { readContents } from './recent-contents.ts';
import { nameOf } from './stored-entry.ts';
import { readFromArchive } from './zip-archive.ts';

/** Milliseconds for which an address is good. */
const lifetime = 60 * 60_000;

/** Names what is at an address: a state of a file, or a file in an archive. */
export interface Content {
  rev: string;
  /** The path in the archive, with a slash before each name. */
  subpath?: string | undefined;
  /** How it is shown; the file itself when absent. */
  view?: ViewName | 'table';
}

interface Download extends Content {
  until: number;
}

/** Gives the id by which `findContent` knows it for a while. */
export function openContent(content: Content, store: Store): string {
  const id = randomBytes(24).toString('base64url');
  const download: Download = { ...content, until: Date.now() + lifetime };
  store.records<Download>('download').put(id, download);
  return id;
}

/** Deletes addresses that have ended: each look at a file makes some, which would fill the store. */
export function forgetClosedContents(store: Store): void {
  const downloads = store.records<Download>('download');
  for (const { id, value } of downloads.list()) {
    // The oldest come first, and all are good for as long.
    if (value.until > Date.now()) return;
    downloads.delete(id);
  }
}

export type FoundContent = ReturnType<typeof findContent>;

export function findContent(id: string, store: Store) {
  const download = store.records<Download>('download').get(id)?.value;
  const files = new CloudFiles(store);
  const isOpen = download && download.until > Date.now();
  const file = isOpen ? files.findState(download.rev) : undefined;
  if (!download || !file) throw new CloudError('not_found', 404);
  const { rev, subpath, view = 'file' } = download;
  return {
    store,
    rev,
    subpath,
    view,
    name: subpath === undefined ? file.name : nameOf(subpath),
    read: () => {
      const bytes = readContents(file, store);
      return subpath === undefined ? bytes : readFromArchive(bytes, subpath);
    },
  };
}
