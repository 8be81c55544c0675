/*
 * Removes what the given stacks left behind in three places: the recent cloud answers, the cached
 * recommendations and the wharl records. Both stores are matched by the stacks' sharing ids, and
 * the recent answers are dropped as a whole. The wharl comes last and is skipped where nobody
 * offers it.
 */
import type { Stack } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import type { JsonCondition } from '#services/connectors/update-time-conditions.ts';
import type { TypeaheadCacheStore } from './cache/typeahead-cache-store.ts';
import { isOffered } from './offered-services.ts';
import { recentAnswers } from './sources/search-results.ts';

/** The user no longer has these stacks. Nothing else finds them any more either. */
export async function forgetStacks(
  stacks: readonly Stack[],
  cache: TypeaheadCacheStore,
): Promise<void> {
  const ids = stacks.flatMap(({ sharing_id }) => sharing_id || []);
  if (ids.length === 0) return;
  recentAnswers.flush();
  const known = cache.all('omnibox-recommendations');
  // A document without an id3p can't belong to a stack and stays.
  const kept = known.filter(({ id3p }) => !id3p || !ids.includes(id3p));
  if (kept.length < known.length) await cache.replace('omnibox-recommendations', kept);
  if (!isOffered('wharl')) return;
  const conditions = ids.map(
    (value): JsonCondition => ({ type: 'comparison', path: '$.id3p', operator: 'Equals', value }),
  );
  await getp('wharl').deleteFromWharl({ wharlSqlFilters: [{ type: 'any', conditions }] });
}
