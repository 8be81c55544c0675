/*
 * Offers the search to other code as the service 'search', adding the same surroundings to each
 * request; filters and options may be left out.
 */
import { provide } from '#mesh/services.ts';
import { performSearch, type SearchSurroundings } from './perform-search.ts';

export function startSearchService(surroundings: SearchSurroundings) {
  return provide(
    'search',
    {
      performSearch: (query, connections, filters = [], options = {}) =>
        performSearch({ query, filters, options }, connections, surroundings),
    },
    { dependencies: ['hvk-api'] },
  );
}
