import { Observable, Subject } from 'rxjs';
import type { Cancellable } from '../host.ts';
import { createCancellable } from '../windows/cancellable.ts';

/**
 * Links of our own schemes. The system hands them over as arguments of a start, ours or a second
 * one. Those that came before anybody listens, or before their scheme was known, wait.
 */
export function createOpenedLinks() {
  const schemes = new Set<string>();
  const opened$ = new Subject<{ url: string } & Cancellable>();
  let waiting: string[] = [];

  const deliver = () => {
    if (!opened$.observed) return;
    const links = waiting;
    waiting = links.filter((url) => !schemes.has(schemeOf(url)));
    for (const url of links) {
      if (schemes.has(schemeOf(url))) opened$.next(Object.assign(createCancellable(), { url }));
    }
  };

  return {
    openUrl$: new Observable<{ url: string } & Cancellable>((subscriber) => {
      const subscription = opened$.subscribe(subscriber);
      queueMicrotask(deliver);
      return subscription;
    }),
    addScheme(scheme: string) {
      schemes.add(scheme.toLowerCase());
      deliver();
    },
    /** Only of a known scheme: anybody may send it. */
    open(url: string) {
      if (!schemes.has(schemeOf(url))) return;
      waiting.push(url);
      deliver();
    },
    addArguments(args: readonly string[]) {
      waiting.push(...args.filter((argument) => schemeOf(argument) !== ''));
      deliver();
    },
  };
}

function schemeOf(argument: string): string {
  return argument.match(/^([a-z][a-z\d+.-]*):\/\//i)?.[1]?.toLowerCase() ?? '';
}
