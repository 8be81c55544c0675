import type { QueryClient } from '@tanstack/react-query';
import type { createStore } from 'jotai';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { stackDetailKeys } from '../detail/stack-detail-keys.ts';
import { type StackItemsMap, stackItemsMapAtom } from '../lists/stack-lists.ts';

/**
 * Keeps the stacks of every page as they are elsewhere, from the first on that a page shows: most visits
 * show none. Returns what ends it.
 */
export function followWhenShown(
  store: ReturnType<typeof createStore>,
  client: QueryClient,
): () => void {
  let end: (() => void) | undefined;
  const follow = (known?: StackItemsMap) => {
    let isOver = false;
    end = () => {
      isOver = true;
    };
    import('./follow-stacks.ts').then(
      ({ followStacks }) => {
        if (!isOver) end = followStacks(store, known);
      },
      (error: unknown) => {
        // The next one tries again.
        end = undefined;
        reportNonFatalError(ensureErrorObject(error));
      },
    );
  };
  // Pages begin with what this machine has of a stack: that is there without waiting.
  const endItems = store.sub(stackItemsMapAtom, () => {});
  const cache = client.getQueryCache();
  const unwatch = cache.subscribe(({ type, query }) => {
    const isFirst = !end && type === 'added' && query.queryKey[0] === stackDetailKeys.all[0];
    if (isFirst) follow(store.get(stackItemsMapAtom));
  });
  if (cache.find({ queryKey: stackDetailKeys.all, exact: false })) follow();
  return () => {
    unwatch();
    endItems();
    end?.();
  };
}
