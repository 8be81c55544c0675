import { BehaviorSubject, map, merge, mergeMap, Subscription, takeUntil } from 'rxjs';
import type { WorkerMessage } from '#runtime/worker/worker-messages.ts';
import { bridgedWindows$ } from '../bridge/bridged-windows.ts';
import { bridgeChannels } from '../bridge/channels.ts';
import { getLiveWorkers, workerRecords$ } from '../workers/worker-table.ts';

const version$ = new BehaviorSubject<string | undefined>(undefined);

/** The version of the browser extension that is connected; "" after it has left. */
export function getExtensionVersion(): string | undefined {
  return version$.value;
}

export function setExtensionVersion(version: string): void {
  version$.next(version);
}

/**
 * Makes the version known to every worker and page, also to those that start later, and to the
 * scripts of this process in the way in which they find it elsewhere.
 */
export function shareExtensionVersion(): Subscription {
  Object.assign(globalThis, { getExtensionVersion });
  const subscription = new Subscription();
  const told = new WeakMap<object, string>();
  subscription.add(
    merge(version$, workerRecords$).subscribe(() => {
      const version = version$.value;
      if (version === undefined) return;
      for (const thread of getLiveWorkers().values()) {
        if (told.get(thread) === version) continue;
        told.set(thread, version);
        thread.postMessage({ type: 'extension-version', version } satisfies WorkerMessage);
      }
    }),
  );
  subscription.add(
    bridgedWindows$
      .pipe(
        mergeMap(({ window }) =>
          merge(version$, window.page.port$).pipe(
            map(() => window.page),
            takeUntil(window.closed$),
          ),
        ),
      )
      .subscribe((page) => {
        const version = version$.value;
        if (version !== undefined) page.send(bridgeChannels.extensionVersion, version);
      }),
  );
  return subscription;
}
