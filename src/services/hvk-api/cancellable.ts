import { Observable, observable } from 'rxjs';

/**
 * A promise whose work ends when a caller in another process stops listening: to the mesh it is a
 * stream, which is unsubscribed then. The contract has promises because only their types survive on
 * both sides.
 */
export function cancellable<Value>(run: (signal: AbortSignal) => Promise<Value>): Promise<Value> {
  const controller = new AbortController();
  const promise = run(controller.signal);
  const stream = new Observable<Value>((subscriber) => {
    promise.then(
      (value) => {
        subscriber.next(value);
        subscriber.complete();
      },
      (error: unknown) => subscriber.error(error),
    );
    return () => controller.abort();
  });
  return Object.defineProperty(promise, observable, { value: () => stream });
}
