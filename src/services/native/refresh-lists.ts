import { realpath } from 'node:fs/promises';
import {
  catchError,
  concat,
  defer,
  distinctUntilChanged,
  EMPTY,
  from,
  ignoreElements,
  map,
  merge,
  mergeMap,
  NEVER,
  type Observable,
  of,
  Subscription,
  skip,
  switchMap,
  tap,
  timer,
  toArray,
} from 'rxjs';
import { get } from '#mesh/services.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { DesktopApplication, LocalFileEntry } from './contract.ts';
import type { NamedListCache } from './named-list-cache.ts';
import type { NativePlatform } from './native-platform.ts';
import { isWithin } from './search-folders.ts';

/** Milliseconds. The first time leaves the start of the application to what the user waits for. */
const applicationTimes = { first: 20_000, period: 20 * 60_000 };
const recentFileTimes = { first: 15_000, period: 15 * 60_000, afterChange: 10_000 };

/** Milliseconds. A drive on the network may be silent for longer. */
const driveTimeLimitMs = 3000;

/** Each question to a silent drive holds one of the few threads that read for the whole application. */
const findTarget = dedupeConcurrentCalls((folder: string) => realpath(folder));

export interface RefreshOptions {
  platform: Pick<NativePlatform, 'getApplications' | 'followApplications' | 'getRecentFiles'>;
  applications: NamedListCache<DesktopApplication>;
  recentFiles: NamedListCache<LocalFileEntry>;
  findFolders(): Promise<{ isEnabled: boolean; folders: string[] }>;
}

const log = tagged('native/service/index');

/** Keeps both lists up to date until the subscription ends. A list that can't be made stays as it was. */
export function refreshLists(options: RefreshOptions): Subscription {
  const { platform, applications, recentFiles, findFolders } = options;
  const subscription = new Subscription();

  log.debugLocal('[applications] Starting applications timers');
  subscription.add(
    merge(ticks(applications, applicationTimes), platform.followApplications?.() ?? EMPTY)
      .pipe(
        // A list that is just being made may lack what has changed since.
        switchMap(() => {
          log.debugLocal('[applications] indexing applications');
          return replace(applications, 'applications', platform.getApplications());
        }),
      )
      .subscribe(),
  );

  log.debugLocal('[recent-files] Starting recent-files timers');
  const recentFiles$ = defer(findFolders).pipe(
    mergeMap(({ isEnabled, folders }) => {
      if (isEnabled && folders.length) {
        log.debugLocal('[recent-files] Indexing recent files');
        return platform.getRecentFiles(folders);
      }
      const reason = isEnabled ? 'no search directories' : 'locals file disabled in settings';
      log.debugLocal(`[recent-files] Clearing cache, ${reason}`);
      return EMPTY;
    }),
  );
  /** At once, and before each refresh: what the user no longer allows may not be found a moment longer. */
  const forgetOthers$ = defer(async () => {
    const { folders } = await findFolders();
    // Some systems give a file the path that a link leads to.
    const targets = await Promise.all(
      folders.map((folder) =>
        withTimeLimit(findTarget(folder), driveTimeLimitMs).catch(() => folder),
      ),
    );
    const allowed = [...new Set([...folders, ...targets])];
    await recentFiles.keepOnly(({ path }) => allowed.some((folder) => isWithin(folder, path)));
  }).pipe(
    ignoreElements(),
    catchError((error: unknown) => {
      log.errorLocal('[recent-files] Files of other folders could not be forgotten', error);
      return EMPTY;
    }),
  );
  const changes$ = followStream(() => get('settings').listen(['localFiles'])).pipe(
    map(({ localFiles }) => JSON.stringify(localFiles)),
    distinctUntilChanged(),
    skip(1),
    tap(() => log.debugLocal('[recent-files] settings changed, refreshing local files')),
    map(() => timer(recentFileTimes.afterChange)),
    catchError((error: unknown) => {
      log.errorRemoteNoPii('The choice of local folders is no longer followed', error);
      return EMPTY;
    }),
  );
  subscription.add(
    merge(of(NEVER), ticks(recentFiles, recentFileTimes).pipe(map(() => of(0))), changes$)
      // The latest choice of folders counts, also while files are still being read.
      .pipe(
        switchMap((delay$: Observable<unknown>) =>
          concat(
            forgetOthers$,
            delay$.pipe(switchMap(() => replace(recentFiles, 'recent-files', recentFiles$))),
          ),
        ),
      )
      .subscribe(),
  );
  return subscription;
}

/** An empty list is filled at once. */
function ticks(
  list: { isEmpty(): Promise<boolean> },
  { first, period }: { first: number; period: number },
): Observable<unknown> {
  const isEmpty$ = defer(() => list.isEmpty()).pipe(catchError(() => of(true)));
  return merge(
    isEmpty$.pipe(switchMap((isEmpty) => timer(isEmpty ? 0 : first))),
    timer(period, period),
  );
}

function replace<Item extends object>(
  list: NamedListCache<Item>,
  tag: string,
  items$: Observable<Item>,
): Observable<never> {
  return items$.pipe(
    toArray(),
    mergeMap((items) => {
      log.debugLocal(`[${tag}] Setting ${items.length} ${tag} in the cache`);
      return from(list.replace(items));
    }),
    tap(() => log.debugLocal(`[${tag}] Done resetting ${tag.replace('-', ' ')} cache`)),
    ignoreElements(),
    catchError((error: unknown) => {
      const subject = tag.replace('-', ' ');
      log.errorLocal(`[${tag}] An error occurred while indexing ${subject}:`, error);
      return EMPTY;
    }),
  );
}
