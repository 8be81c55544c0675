/*
 * Reloads an open, untyped and empty search at intervals and shows placeholder rows meanwhile.
 * Real rows, typed text or closing end it.
 */
import { useEffect, useState } from 'react';
import { makeTypeaheadResult } from '#typeahead/model.ts';
import { skeletonRowId } from '#typeahead/row-ids.ts';
import { scoreTypeaheadResult } from '#typeahead/scoring/score-result.ts';
import type { Typeahead } from '../search/use-typeahead.ts';

/** Right after the sign-in nothing is known yet, and soon there is. */
const retryIntervalMs = 1000;
/**
 * One reload a second, so the placeholders last about 8 seconds at most.
 */
const mostReloads = 8;

/**
 * Made once when the module loads, so their ids and the array itself stay the same between
 * renders.
 */
const placeholders = Array.from({ length: 6 }, (_, number) => {
  const uuid = skeletonRowId(`zero_state_${number}`);
  const result = { uuid, proxyType: 'search-result' } as const;
  const row = makeTypeaheadResult('skeleton')(uuid, result, { sectionId: 'recommended' });
  return scoreTypeaheadResult('')(row);
});

/** Asks again while there is nothing to show before anything is typed. */
export function useZeroStateRetry({ text, rows, isOpen, search }: Typeahead): Typeahead['rows'] {
  const isEmpty = isOpen && text === '' && rows.length === 0;
  const [hasGivenUp, setHasGivenUp] = useState(false);
  useEffect(() => {
    // Comes before the early return, so that leaving the empty state also clears it and the next
    // one starts with all its reloads.
    setHasGivenUp(false);
    if (!isEmpty) return;
    let reloads = 0;
    const timer = setInterval(() => {
      search.reload();
      reloads++;
      if (reloads < mostReloads) return;
      clearInterval(timer);
      // From here the real, empty rows are returned, and the list can say that there is nothing.
      setHasGivenUp(true);
    }, retryIntervalMs);
    return () => clearInterval(timer);
  }, [isEmpty, search]);
  return isEmpty && !hasGivenUp ? placeholders : rows;
}
