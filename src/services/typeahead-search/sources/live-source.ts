import {
  catchError,
  defer,
  first,
  from,
  map,
  Observable,
  type ObservableInput,
  of,
  switchMap,
  timeout,
  timer,
} from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import type { LiveStatus, SourceId, TypeaheadResult } from '#typeahead/model.ts';
import type { SourceContext } from './source.ts';

const log = tagged('typeahead/source-helpers');

export interface LiveSearch<Answer> {
  /** Asks for an answer. Whoever answers with a stream hears when nobody waits any more. */
  fetch(): ObservableInput<Answer>;
  toRows(answer: Answer): TypeaheadResult[];
  /**
   * What to show, and in the end what to say of how it ended. Rows come with "success" only, and the
   * reason with "error".
   */
  build(status: LiveStatus, rows?: TypeaheadResult[], error?: unknown): TypeaheadResult[];
  /** Milliseconds from the beginning of the question. */
  timeoutMs: number;
  /** Milliseconds that it waits for further keys. */
  debounceMs?: number;
}

/** What a surface is asking for. */
interface Slot {
  query: string;
  cancel?(): void;
}

/**
 * Runs the searches of a source that others answer, slowly or never. A search of another query ends
 * the one before, which says nothing more then; searches of other windows go on.
 */
export function defineLiveSource(sourceId: SourceId) {
  const slots = new Map<string, Slot>();
  return <Answer>(
    query: string,
    { config, pipelineUuid }: SourceContext,
    { fetch, toRows, build, timeoutMs, debounceMs = 0 }: LiveSearch<Answer>,
  ): Observable<TypeaheadResult[]> => {
    const surface = config.tashenActionSurface ?? '';
    const previous = slots.get(surface);
    if (previous && previous.query !== query) previous.cancel?.();
    const slot: Slot = { query };
    slots.set(surface, slot);

    const answer$ = defer(fetch).pipe(
      first(),
      map((answer) => build('success', toRows(answer))),
      timeout({
        first: timeoutMs,
        with: () => {
          log.infoRemoteNoPii(
            `Typeahead live result timeout triggered for pipeline=${pipelineUuid} and source=${sourceId}`,
          );
          return of(build('timeout'));
        },
      }),
      catchError((error: unknown) => of(build('error', undefined, error))),
    );
    return new Observable((subscriber) => {
      const start$ = debounceMs > 0 ? timer(debounceMs) : from([0]);
      const search = start$.pipe(switchMap(() => answer$)).subscribe(subscriber);
      slot.cancel = () => search.unsubscribe();
      return () => {
        search.unsubscribe();
        if (slots.get(surface) === slot) slots.delete(surface);
      };
    });
  };
}
