/*
 * Asks the cloud for suggestions and maps each one, leaving out those that the mapper refuses. A
 * failed call rejects to the caller.
 */
import { requestIdHeader } from '#api/route.ts';
import type { TypeaheadRecommendation } from '#api/search-result.ts';
import { callRoute } from '../route-calls.ts';
import { mapTypeaheadRecommendation } from './map-recommendation.ts';

/** What the user is likely to want next, without having typed anything. */
export async function fetchRecommendations(
  maxRecommendations: number | undefined,
  signal: AbortSignal,
): Promise<TypeaheadRecommendation[]> {
  // Without a maximum the field is left out altogether; a maximum of 0 is still sent.
  const argument =
    maxRecommendations === undefined ? {} : { max_recommendations: maxRecommendations };
  const { result, headers } = await callRoute('nzqTypeaheadRecommendations', argument, { signal });
  // Each recommendation carries the id of the request that brought it.
  const requestId = headers[requestIdHeader] ?? '';
  return (result.results ?? []).flatMap((hit) => {
    const recommendation = mapTypeaheadRecommendation(hit, requestId, 'recommendations');
    return recommendation ? [recommendation] : [];
  });
}
