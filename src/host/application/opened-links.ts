import { Observable, Subject } from 'rxjs';
import type { Cancellable } from '../host.ts';
import { createCancellable } from '../windows/cancellable.ts';

/**
 * Links of our own scheme. The system hands them over as arguments of a start, ours or a second one.
 * Those that come before anybody listens wait: a sign-in may return while the application starts.
 */
export function createOpenedLinks(scheme: string) {
  const opened$ = new Subject<{ url: string } & Cancellable>();
  let waiting: string[] = [];

  const deliver = () => {
    if (!opened$.observed) return;
    const links = waiting;
    waiting = [];
    for (const url of links) opened$.next(Object.assign(createCancellable(), { url }));
  };
  /** Anything else is no business of ours: anybody may send it. */
  const add = (texts: readonly string[]) => {
    waiting.push(...texts.filter((text) => text.toLowerCase().startsWith(`${scheme}://`)));
    deliver();
  };

  return {
    openUrl$: new Observable<{ url: string } & Cancellable>((subscriber) => {
      const subscription = opened$.subscribe(subscriber);
      queueMicrotask(deliver);
      return subscription;
    }),
    open: (url: string) => add([url]),
    addArguments: add,
  };
}
