/*
 * Builds the service that searches applications and files on this machine, and provides it as
 * pelloc-native. Applications and recent files are two stored lists, searched in memory while
 * refreshLists renews them in the background; a search of all files goes to the platform each
 * time. The folders that may be searched or read come from the settings at each call, not from the
 * caller. Refreshing starts once the service is provided, and a sign-out stops it before both
 * lists are emptied.
 */
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { catchError, defer, EMPTY, from, mergeMap, type Observable } from 'rxjs';
import { getp, provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvStorage } from '#runtime/storage/node/kv-database.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { DesktopApplication, LocalFileEntry, PellocNativeService } from './contract.ts';
import { readFileFilters } from './file-search.ts';
import { createHavlundFolderFinder } from './havlund-folder.ts';
import { NamedListCache } from './named-list-cache.ts';
import type { NativePlatform } from './native-platform.ts';
import { pathExists } from './path-exists.ts';
import { readAllowedFile } from './read-allowed-file.ts';
import { refreshLists } from './refresh-lists.ts';
import { getSearchDirsFromSettings, type UserFolders } from './search-folders.ts';

export interface NativeServiceOptions {
  platform: NativePlatform;
  database: KvStorage;
  userFolders?: UserFolders | undefined;
}

/** Most applications, and most recent files, that one search gives. */
const resultLimit = 50;

const log = tagged('native/service/index');

export function startNativeService({ platform, database, userFolders }: NativeServiceOptions) {
  const applications = new NamedListCache<DesktopApplication>({
    storage: database('native-application-cache'),
    // Two applications of the same name at different paths become one entry.
    keyOf: ({ name }) => name,
    nameOf: ({ name }) => name,
    compare: (a, b) => a.name.localeCompare(b.name),
  });
  const recentFiles = new NamedListCache<LocalFileEntry>({
    storage: database('native-recent-files-cache'),
    keyOf: ({ path, filename }) => join(path, filename),
    nameOf: ({ filename }) => filename,
    compare: (a, b) => b.lastUsed - a.lastUsed,
  });
  /** The list is made every few minutes. What was moved or deleted since then would open nothing. */
  const keepExisting = async (files: readonly LocalFileEntry[]) => {
    // A platform with isKnown has the last word, as ?? also keeps its false; the disk is asked
    // only where that method is absent.
    const exists = await Promise.all(
      files.map((file) => platform.isKnown?.(file) ?? pathExists(join(file.path, file.filename))),
    );
    // exists has the order of files, so the ranking of the search is kept. The limit was applied
    // before: 50 matches of which 3 are gone give 47, with no others in their place.
    return files.filter((_, place) => exists[place]);
  };
  const findFolders = async () => {
    const settings = await getp('settings').get('localFiles');
    // When local files are off, no folder is left, so a caller that looks only at the number of
    // folders is right in both cases.
    const folders = settings.enabled ? getSearchDirsFromSettings(settings, userFolders) : [];
    return { isEnabled: settings.enabled, folders };
  };

  const methods: PellocNativeService = {
    searchApplications: (query) => eachOf(() => applications.search(query, resultLimit)),
    searchRecentFiles: (query) =>
      eachOf(async () => {
        // The list may be from a time when the user still allowed it.
        const { folders } = await findFolders();
        return folders.length ? keepExisting(await recentFiles.search(query, resultLimit)) : [];
      }),
    searchLocalFiles: (query, _folders, contentSearch = false, filters = []) =>
      defer(findFolders).pipe(
        mergeMap(({ isEnabled, folders }) => {
          log.debugLocal(`[local-files] local files enabled: ${isEnabled}`);
          if (!isEnabled) return EMPTY;
          log.debugLocal(`[local-files] searching ${folders.length} directories`);
          if (folders.length === 0) return EMPTY;
          const search = { query, folders, contentSearch, ...readFileFilters(filters) };
          return platform.searchFiles(search);
        }),
        catchError((error: unknown) => {
          // Also reached when the settings can't be read. The stream then ends normally, after
          // whatever was found before.
          const text = '[local-files] An error occurred while searching local files:';
          log.errorLocal(text, error);
          return EMPTY;
        }),
      ),
    requestFolderPermissions: platform.requestFolderPermissions,
    // False for a folder that is missing as well as for one that is guarded, since listing it
    // fails either way.
    checkIfHasFolderPermissions: (path) =>
      readdir(path).then(
        () => true,
        () => false,
      ),
    getHavlundLocalPath: createHavlundFolderFinder(),
    getGoogleDriveLocalPath: platform.getGoogleDriveLocalPath,
    async readFileContentFromDisk(path) {
      const { isEnabled, folders } = await findFolders();
      if (!isEnabled) throw new Error('Local file access is disabled');
      if (folders.length === 0) throw new Error('No search directories configured');
      return readAllowedFile(path, folders);
    },
    getMicrophonePermissionStatus: platform.getMicrophonePermissionStatus,
    requestMicrophonePermission: platform.requestMicrophonePermission,
  };

  const service = provide('pelloc-native', methods, {
    dependencies: ['experimentation', 'pelloc-utils'],
  });
  const refreshing = refreshLists({ platform, applications, recentFiles, findFolders });
  registerLogoutCallback('pelloc-native', async () => {
    log.infoRemoteNoPii('Handling logout in pelloc native service');
    // First, or a list that is just being made would come back.
    refreshing.unsubscribe();
    // Clearing puts an empty list in place, both in storage and in memory.
    await Promise.all([applications.clear(), recentFiles.clear()]);
    log.infoRemoteNoPii('Done handling logout in pelloc native service');
  });
  return service;
}

/**
 * The search starts on subscription and runs again for each subscriber. Its items come one by one,
 * and a rejection becomes an error of the stream.
 */
function eachOf<Item>(search: () => Promise<Item[]>): Observable<Item> {
  return defer(search).pipe(mergeMap((items) => from(items)));
}
