/*
 * Two sources that answer the typed text itself: one calculates it, the other suggests filters for
 * it. Both do their work in an async function that reports its rows to the debugger and becomes a
 * stream of one value. Neither fails when its lookup does: the value is then an empty list.
 */
import { from } from 'rxjs';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { getLocalFileConnector } from '#services/connectors/local-connectors.ts';
import { makeQueryRows } from '#typeahead/query-rows.ts';
import { MATH_RESULT_UUID } from '#typeahead/row-ids.ts';
import { suggestFilters } from '#typeahead/search-filters/suggest-filters.ts';
import { calculate } from '../calculator/calculate.ts';
import { makeScoredResult } from './make-rows.ts';
import { defineTypeaheadSource } from './source.ts';

/** The result of what is typed, if that is a calculation. */
export const searchCalculations = defineTypeaheadSource(
  'math-calculations',
  (query, mode, context) => {
    const search = async () => {
      // A failed calculation counts as no answer. The empty list still goes out, which lets
      // `runSources` stop holding back the first rows for this source.
      const answer = await calculate(query).catch(() => undefined);
      const make = makeScoredResult('math-calculation', query, mode, context);
      const uuid = MATH_RESULT_UUID;
      // The test is for undefined, so that an answer of 0 would still make a row.
      const rows = answer === undefined ? [] : [make(uuid, { uuid, query, answer })];
      context.typeaheadDebugger.captureSourceAllResults('math-calculations', rows);
      return rows;
    };
    return from(search());
  },
);

/** Filters for the operator that is being typed. What fits none is searched for as it stands. */
export const searchFilterSuggestions = defineTypeaheadSource(
  'search-filters',
  (query, mode, context) => {
    const search = async () => {
      const { enabled } = await getp('settings').get('localFiles');
      const filters = suggestFilters(query, {
        connections: [
          ...context.config.connections,
          ...(enabled ? [{ connector: getLocalFileConnector() }] : []),
        ],
        people: context.cache.all('people-recommendations'),
      });
      const make = makeScoredResult('search-filter', query, mode, context);
      // The filter's type is part of the row id, so a person and a connector with the same id stay
      // apart. Plain query rows get their `pipelineUuid` here.
      const rows =
        filters.length > 0
          ? filters.map((filter) => make(`${filter.type} ${filter.id}`, filter))
          : makeQueryRows(query, mode, context.config).map((row) => ({
              ...row,
              pipelineUuid: context.pipelineUuid,
            }));
      context.typeaheadDebugger.captureSourceAllResults('search-filters', rows);
      return rows;
    };
    return from(
      search().catch((error: unknown) => {
        reportLogOnlyError(ensureErrorObject(error), 'Failed to suggest filters');
        return [];
      }),
    );
  },
);
