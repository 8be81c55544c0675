import { Code, ConnectError } from '@connectrpc/connect';
import { Observable, throwError, timeout } from 'rxjs';
import { buildSettings } from '#runtime/build-settings.ts';

/**
 * The responses of a streaming call, which begins anew with each subscription and whose request ends
 * with it. A connection that is dead without saying so fails as one that took too long.
 *
 * @param firstLimitMs for the first response.
 * @param pauseLimitMs between two of them.
 */
export function readGrpcStream<Response>(
  open: (signal: AbortSignal) => Promise<AsyncIterable<Response>>,
  firstLimitMs: number,
  pauseLimitMs = buildSettings.answerPauseLimitMs,
): Observable<Response> {
  const responses = new Observable<Response>((subscriber) => {
    const controller = new AbortController();
    const read = async () => {
      for await (const response of await open(controller.signal)) subscriber.next(response);
    };
    read().then(
      () => subscriber.complete(),
      (error: unknown) => subscriber.error(error),
    );
    return () => controller.abort();
  });
  return responses.pipe(
    timeout({
      first: firstLimitMs,
      each: pauseLimitMs,
      with: () => throwError(() => new ConnectError('No response in time', Code.DeadlineExceeded)),
    }),
  );
}
