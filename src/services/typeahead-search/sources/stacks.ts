/*
 * Searches the user's stacks and the links in them, in memory, from the snapshot in the context.
 * Both sources narrow their list by the cloud filters, match the rest against `filteredQuery` and
 * turn what was found into scored, sorted rows. Making the rows takes the full `query` instead. An
 * index is kept between searches only for links without filters; other lists are matched afresh.
 */
import { catchError, defer, type Observable, of } from 'rxjs';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { MatchIndex } from '#typeahead/matching/match-index.ts';
import { type MatchCandidate, twoStageMatch } from '#typeahead/matching/two-stage-match.ts';
import type { StackItemRecord, TypeaheadResult } from '#typeahead/model.ts';
import { stackRowId } from '#typeahead/row-ids.ts';
import type { StacksSnapshot } from '../stacks-snapshot.ts';
import { applyStackFilters, applyStackItemFilters } from './filter-items.ts';
import { makeScoredResult, sortRows } from './make-rows.ts';
import { defineTypeaheadSource, type SourceContext } from './source.ts';

/**
 * Given to the matcher as its limit, so the later sorting orders what was let through and can't
 * bring back the rest.
 */
const mostRows = 50;

export const searchStacks = defineTypeaheadSource('stacks', (query, mode, context) =>
  searchSnapshot(context, ({ stacks }) => {
    const make = makeScoredResult('stack', query, mode, context);
    const toRow = (stack: (typeof stacks)[number]) => {
      // One id serves both the row and the lookup of its hits, so the two must stay derived the
      // same way.
      const uuid = stackRowId(stack.namespace_id);
      return make(uuid, stack, { hits: context.cache.getHits(uuid) });
    };
    // Makes a row of every stack, matched or not, which is work that only a running debugger
    // justifies.
    if (context.typeaheadDebugger.isActive()) {
      context.typeaheadDebugger.captureSourceAllResults('stacks', stacks.map(toRow));
    }
    // Filters come before matching; the other way round, stacks that a filter removes could use up
    // the limit.
    const candidates = applyStackFilters(stacks, context.nzqFilters).map((stack) => ({
      searchableStrings: [stack.stack_data?.name, stack.stack_data?.description],
      originalResult: stack,
    }));
    const found = twoStageMatch(context.filteredQuery, candidates, { limit: mostRows });
    return sortRows(found.map(toRow));
  }),
);

/** The links in all stacks. */
export const searchStackItems = defineTypeaheadSource('stack-items', (query, mode, context) =>
  searchSnapshot(context, ({ items }) => {
    const make = makeScoredResult('stack-item', query, mode, context);
    const toRow = (item: StackItemRecord) =>
      make(item.uuid, item, { hits: context.cache.getHits(item.uuid) });
    if (context.typeaheadDebugger.isActive()) {
      context.typeaheadDebugger.captureSourceAllResults('stack-items', items.map(toRow));
    }
    return sortRows(matchItems(items, context).map(toRow));
  }),
);

function matchItems(
  items: readonly StackItemRecord[],
  { filteredQuery, nzqFilters }: SourceContext,
): StackItemRecord[] {
  const options = { limit: mostRows };
  // The index covers the whole list, so it can't serve once filters have shortened it.
  if (nzqFilters.length === 0) return indexOf(items).match(filteredQuery, options);
  const candidates = applyStackItemFilters(items, nzqFilters).map(toCandidate);
  return twoStageMatch(filteredQuery, candidates, options);
}

/** Indexes by list: each key searches the same one until a stack changes. */
const indexes = new WeakMap<readonly StackItemRecord[], MatchIndex<StackItemRecord>>();

function indexOf(items: readonly StackItemRecord[]): MatchIndex<StackItemRecord> {
  // Found by the identity of the array, not its content: a list made anew gets a new index, and
  // the weak key lets the old one go with its list. Changing a list in place would leave its index
  // outdated.
  const index = indexes.get(items) ?? new MatchIndex(items.map(toCandidate));
  indexes.set(items, index);
  return index;
}

function toCandidate(item: StackItemRecord): MatchCandidate<StackItemRecord> {
  return {
    // One that has been renamed is still known by its page's title, too.
    searchableStrings: [item.name, item.metadata_title, item.description?.content],
    originalResult: item,
  };
}

/** Finds nothing while the stacks still load: no key waits for them. */
function searchSnapshot(
  { stacksSnapshot }: SourceContext,
  search: (snapshot: StacksSnapshot) => TypeaheadResult[],
): Observable<TypeaheadResult[]> {
  // `defer` turns a throw in the search into an error of the stream, where `catchError` can take
  // it. Called directly, it would escape to the caller.
  return defer(() => of(stacksSnapshot ? search(stacksSnapshot) : [])).pipe(
    catchError((error: unknown) => {
      // After the report the stream ends with an empty list, so the wrapper around the source sees
      // no error.
      reportLogOnlyError(ensureErrorObject(error), 'Failed to search the stacks');
      return of([]);
    }),
  );
}
