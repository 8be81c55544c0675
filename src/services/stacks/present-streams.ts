import {
  defer,
  filter,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  retry,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { StackItemsChange } from './contract.ts';
import type { StackChanges } from './stacks-cache.ts';

/** The list as it is, then each change. Tries again until it could be loaded for the first time. */
export function observeStacks(
  { stacks$ }: StackChanges,
  getStacks: () => Promise<Stack[]>,
): Observable<Stack[]> {
  const { stacksSyncRetryMs, stacksSyncIntervalMs } = buildSettings;
  const present$ = defer(getStacks).pipe(
    retry({
      delay: (_, failures) =>
        timer(Math.min(stacksSyncRetryMs * 2 ** failures, stacksSyncIntervalMs)),
    }),
  );
  // What has changed meanwhile is newer than the answer.
  return stacks$.pipe(
    startWith(undefined),
    switchMap((changed) => (changed ? of(changed) : present$)),
  );
}

/** The items of each stack that has some here, one after the other, then each change. */
export function observeStackItems(
  { items$ }: StackChanges,
  getAllItems: () => Promise<Record<string, StackItem[]>>,
): Observable<StackItemsChange> {
  return defer(() => {
    const changed = new Set<string>();
    const present$ = defer(getAllItems).pipe(
      mergeMap((all) => Object.entries(all)),
      filter(([namespaceId]) => !changed.has(namespaceId)),
      map(([namespaceId, items]) => ({ namespaceId, items })),
    );
    return merge(items$.pipe(tap(({ namespaceId }) => void changed.add(namespaceId))), present$);
  });
}
