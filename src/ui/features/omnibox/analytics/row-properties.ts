/*
 * Turns a typeahead row into the fields that analytics events carry about it.
 * typeaheadResultAnalyticsFields joins how the row was come by with what describe finds for its
 * type, then drops the fields without a value. The other two exported functions look at the type
 * alone, so they can be asked without a whole row.
 */
import type { ResultType, TypeaheadResult } from '#typeahead/model.ts';
import { type TypeaheadRowProperties, titleForEvents } from '#ui/features/results/entry.ts';

/** What analytics calls a row; undefined for rows that it knows no name for. */
export function typeaheadAnalyticsResultType(type: ResultType): string | undefined {
  return analyticsTypes[type];
}

/**
 * Partial, since types may be left out on purpose: such a type gives undefined, and the copy event
 * in use-typeahead-analytics.ts is then not sent. Two types may share a name, as search-result and
 * add-apps do.
 */
const analyticsTypes: Partial<Record<ResultType, string>> = {
  stack: 'stack',
  'stack-item': 'stack_item',
  'url-shortcut': 'url_shortcut',
  'search-result': 'content',
  'add-apps': 'content',
  recommendation: 'recommendation',
  'native-recommendation': 'native_recommendation',
  'math-calculation': 'math_calculation',
};

/** Whether the cloud was asked for the row, this machine had it, or a bit of both. */
export function typeaheadConsumptionMethod(type: ResultType): 'live' | 'hybrid' | 'local' {
  if (type === 'search-result') return 'live';
  return type === 'answer-suggestion' || type === 'recent-chat' ? 'hybrid' : 'local';
}

/** What is told of a row with every event. */
export function typeaheadResultAnalyticsFields(row: TypeaheadResult): TypeaheadRowProperties {
  const fields = {
    typeaheadResultConsumptionMethod: typeaheadConsumptionMethod(row.type),
    ...describe(row),
  };
  // Drops null and undefined alike but keeps 0, false and empty text, so describe may name fields
  // that a row lacks.
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value != null));
}

function describe(row: TypeaheadResult): Record<string, unknown> {
  switch (row.type) {
    case 'search-result':
      return {
        ...describeDocument(row.result),
        searchRequestId: row.result.searchRequestId,
        searchResultSource:
          'searchResultSource' in row.result ? row.result.searchResultSource : undefined,
      };
    case 'recommendation':
    case 'native-recommendation': {
      const { typeaheadRecommendationRequestId, remotePipelineUuid, predictionId } = row.result;
      // The fields of the document come first, so a key that is repeated below them would win. The
      // two pipeline fields go along only where the result has a predictionId key.
      return {
        ...describeDocument(row.result),
        searchResultSource: 'local_cache',
        typeaheadRecommendationRequestId,
        ...('predictionId' in row.result && {
          typeaheadPipelineRemoteUuid: remotePipelineUuid,
          predictionId,
        }),
      };
    }
    case 'desktop-file':
    case 'desktop-application':
      return { veskSourceType: 'local_file_and_applications' };
    case 'stack':
      return { title: row.result.stack_data?.name, veskSourceType: 'stack' };
    case 'stack-item':
      return { title: row.result.name, veskSourceType: 'stack' };
    case 'previous-query':
      return { title: row.result.query, veskSourceType: 'local' };
    case 'url-shortcut':
      return { title: row.result.parameters.activeHotword, veskSourceType: 'url_shortcut' };
    default:
      // Types without a case, such as math-calculation, end here and send no title.
      return { veskSourceType: 'connector' };
  }
}

function describeDocument(
  result: Extract<TypeaheadResult, { type: 'search-result' | 'recommendation' }>['result'],
) {
  const { connectorInfo, recordType, providerUpdateAtMs } = result;
  return {
    connector: connectorInfo?.connectorName,
    veskConnectorId: connectorInfo?.connectorId,
    title: titleForEvents(result),
    veskSearchResultType: recordType?.['.tag'],
    resultUpdatedAtMs: providerUpdateAtMs,
    veskSourceType: 'connector',
  };
}
