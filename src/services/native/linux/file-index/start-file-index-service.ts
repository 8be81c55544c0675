import {
  catchError,
  defer,
  distinctUntilChanged,
  EMPTY,
  map,
  retry,
  Subject,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { get, provide } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isUnusableDatabase } from '#runtime/storage/node/kv-database.ts';
import { deleteDatabase } from '#runtime/storage/node/versioned-database.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import { getSearchDirsFromSettings, type UserFolders } from '../../search-folders.ts';
import { FileIndexWriter } from './file-index-writer.ts';
import { FileIndexer, type FileIndexerOptions } from './file-indexer.ts';
import { createFileReader } from './file-reader.ts';

export interface FileIndexOptions {
  /** File of the index. */
  path: string;
  userFolders: UserFolders;
  /** The script that threads begin with. Without one, files are read in this thread. */
  workerBoot?: string | undefined;
}

/** Milliseconds after which a failed index is begun again: a full disk may have room by then. */
const retryDelayMs = 60_000;

const log = tagged('native/linux/file-index');

/** Indexes the folders of the settings, as they are now and after each change, until a sign-out. */
export function startFileIndexService({ path, userFolders, workerBoot }: FileIndexOptions) {
  /** Opened when it is first needed: the disk may be full at the start. */
  let index: ReturnType<typeof openIndex> | undefined;
  const remove = () => {
    if (index) closeIndex(index);
    index = undefined;
    deleteDatabase(path);
  };
  const damage$ = new Subject<void>();
  const open = () =>
    openIndex(path, {
      onDamage: () => damage$.next(),
      reader: workerBoot === undefined ? undefined : createFileReader(workerBoot),
    });
  const removeDamaged = () => {
    log.errorRemoteNoPii('The index of files is damaged and made anew');
    remove();
  };
  const update = async (folders: readonly string[]) => {
    try {
      index ??= open();
      await index.indexer.setFolders(folders);
    } catch (error) {
      if (!isUnusableDatabase(error)) throw error;
      removeDamaged();
      index = open();
      await index.indexer.setFolders(folders);
    }
  };

  const first = Promise.withResolvers<void>();
  // Nobody may be waiting for it.
  first.promise.catch(() => {});
  let complete = first.promise;
  const folders$ = followStream(() => get('settings').listen(['localFiles'])).pipe(
    map(({ localFiles }) =>
      localFiles.enabled ? getSearchDirsFromSettings(localFiles, userFolders) : [],
    ),
    distinctUntilChanged((a, b) => JSON.stringify(a) === JSON.stringify(b)),
    catchError((error: unknown) => {
      log.errorRemoteNoPii('The choice of local folders is no longer followed', error);
      return EMPTY;
    }),
  );
  const following = folders$
    .pipe(
      switchMap((folders) =>
        damage$.pipe(
          tap(removeDamaged),
          startWith(undefined),
          map(() => folders),
        ),
      ),
      switchMap((folders) =>
        defer(() => {
          complete = update(folders);
          first.resolve(complete);
          return complete;
        }).pipe(
          tap({ error: (error) => log.errorLocal('Files could not be indexed', error) }),
          retry({ delay: () => timer(retryDelayMs) }),
        ),
      ),
    )
    .subscribe();

  registerLogoutCallback('pelloc-file-index', () => {
    following.unsubscribe();
    remove();
  });
  return provide('pelloc-file-index', { whenComplete: () => complete }, { dependencies: [] });
}

function openIndex(path: string, options: FileIndexerOptions) {
  const writer = new FileIndexWriter(path);
  return { writer, indexer: new FileIndexer(writer, options) };
}

function closeIndex({ writer, indexer }: ReturnType<typeof openIndex>): void {
  indexer[Symbol.dispose]();
  writer[Symbol.dispose]();
}
