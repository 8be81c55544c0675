import { defer, from, mergeMap } from 'rxjs';
import { getp } from '#mesh/services.ts';
import type { ApplicationIconCache } from '../application-icon-cache.ts';
import { type NativePlatform, unguarded } from '../native-platform.ts';
import { followLinuxApplications } from './applications/follow-applications.ts';
import { listLinuxApplications } from './applications/list-applications.ts';
import { FileIndexReader } from './file-index/file-index-reader.ts';
import { findRecentFiles } from './recent-files.ts';

export interface LinuxPlatformOptions {
  icons: ApplicationIconCache;
  /** Path of the index of files. */
  fileIndex: string;
}

/** Linux has no index of files: ours is made by a worker of its own and read here. */
export function createLinuxPlatform({ icons, fileIndex }: LinuxPlatformOptions): NativePlatform {
  const index = new FileIndexReader(fileIndex);
  return {
    ...unguarded,
    getApplications: () => listLinuxApplications(icons),
    followApplications: () => followLinuxApplications(),
    searchFiles: (search) => defer(() => from(index.search(search))),
    getRecentFiles: (folders) =>
      defer(async () => {
        await getp('pelloc-file-index').whenComplete();
        return findRecentFiles(index, folders);
      }).pipe(mergeMap((files) => from(files))),
    // A drive on the network may be silent, and all other searches would wait with this one.
    isKnown: ({ path, filename }) => index.find(path, filename) !== undefined,
    getGoogleDriveLocalPath: async () => null,
  };
}
