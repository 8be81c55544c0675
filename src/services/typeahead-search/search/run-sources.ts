import { catchError, defer, Observable, of, Subscription, tap, timeout } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import type { Mode, SourceId, TypeaheadResult } from '#typeahead/model.ts';
import type { SourceContext, TypeaheadSource } from '../sources/source.ts';

const log = tagged('typeahead/search');

export interface SourceEmission {
  sourceId: SourceId;
  results: TypeaheadResult[];
}

/** These sources may take long, or ask somebody who does: nobody waits for their first rows. */
const slowSources: ReadonlySet<SourceId> = new Set<SourceId>([
  'search-results',
  'skeleton',
  'extensions',
  'desktop-local-search',
]);
/** A result stands before all other rows, so those wait for it where there may be one. */
const calculator: SourceId = 'math-calculations';
const mayBeCalculation = /[\d(=]/;

/** Milliseconds that the first rows wait for those of other sources. */
const patienceMs = 20;
/** Milliseconds after which a source that says nothing counts as one that has nothing. */
const sourceTimeLimitMs = 10_000;
/** More rows of one source than anybody could look through. */
const manyRows = 200;

/** The newest search of each surface: older ones have nothing more to say there. */
const newestSearches = new Map<string, string>();

/**
 * Runs the sources side by side. Each value is all that they have brought so far, in the order in which
 * it came: first what is there at once, then again with every answer.
 */
export function runSources(
  sources: readonly TypeaheadSource[],
  query: string,
  mode: Mode,
  context: SourceContext,
): Observable<readonly SourceEmission[]> {
  const { pipelineUuid, config } = context;
  const surface = config.tashenActionSurface ?? '';
  return new Observable((subscriber) => {
    newestSearches.set(surface, pipelineUuid);
    const emissions: SourceEmission[] = [];
    const awaited = new Set(sources.map(({ id }) => id).filter((id) => !slowSources.has(id)));
    let isPatient = true;
    let isAnnounced = false;

    const announce = () => {
      const mayGetAnswer = awaited.has(calculator) && mayBeCalculation.test(query);
      // Also with nothing: what is shown for the query before has to go.
      const isReady = awaited.size === 0 || (!isPatient && !mayGetAnswer);
      if (!isReady || isAnnounced) return;
      isAnnounced = true;
      // Sources that answer at the same moment go out together.
      queueMicrotask(() => {
        isAnnounced = false;
        if (newestSearches.get(surface) === pipelineUuid) subscriber.next([...emissions]);
      });
    };
    const timer = setTimeout(() => {
      isPatient = false;
      announce();
    }, patienceMs);

    const running = new Subscription(() => clearTimeout(timer));
    let remaining = sources.length;
    const finishOne = () => {
      remaining--;
      if (remaining > 0) return;
      clearTimeout(timer);
      // After what is just being announced.
      queueMicrotask(() => subscriber.complete());
    };
    for (const source of sources) {
      const { id } = source;
      running.add(
        runSource(source, query, mode, context).subscribe({
          next(results) {
            emissions.push({ sourceId: id, results });
            awaited.delete(id);
            announce();
          },
          complete() {
            if (awaited.delete(id)) announce();
            finishOne();
          },
        }),
      );
    }
    if (sources.length === 0) {
      announce();
      queueMicrotask(() => subscriber.complete());
    }
    return running;
  });
}

/** Never fails: a source that does has nothing. */
function runSource(
  { id, search }: TypeaheadSource,
  query: string,
  mode: Mode,
  context: SourceContext,
): Observable<TypeaheadResult[]> {
  const ids = new Set<string>();
  let hasWarned = false;
  return defer(() => search(query, mode, context)).pipe(
    timeout({ first: sourceTimeLimitMs }),
    catchError((error: unknown) => {
      log.errorRemoteNoPii(`search source error for ${id}`, error);
      return of<TypeaheadResult[]>([]);
    }),
    tap((rows) => {
      for (const { uuid } of rows) ids.add(uuid);
      if (ids.size <= manyRows || hasWarned) return;
      hasWarned = true;
      log.warnRemoteNoPii(`More than ${manyRows} items emitted from the source ${id}!`);
    }),
  );
}
