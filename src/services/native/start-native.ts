import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { ApplicationIconCache } from './application-icon-cache.ts';
import { choosePlatform } from './choose-platform.ts';
import type { UserFolders } from './search-folders.ts';
import { startNativeService } from './start-native-service.ts';

export interface NativeParameters {
  /** Path of the local database. */
  sqlitedb: string;
  /** Path of the index of files, on systems that need one. */
  fileIndex: string;
  /** Where icons are written, and the address at which pages find them. */
  images: { folder: string; address: string };
  userFolders: UserFolders;
}

/** Starts the service that searches this machine. */
export async function startNative(parameters: NativeParameters): Promise<void> {
  const { sqlitedb, fileIndex, images, userFolders } = parameters;
  const start = async () => {
    const [database, icons] = await Promise.all([
      openKvStorage(sqlitedb),
      ApplicationIconCache.open(images),
    ]);
    const platform = choosePlatform(process.platform, { icons, fileIndex });
    return startNativeService({ platform, database, userFolders });
  };
  await startService('pelloc-native', start, 'nonFatal');
}
