/*
 * Counts rows shown and opened, in two ways. countRowAt is a plain function that records the
 * position of a row in its list, whoever is signed in. The hook returns four loggers which share
 * one count function, and that adds tags for the surface, team and version and does nothing while
 * nobody is signed in.
 */
import { useMemo } from 'react';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import type { ReportedResult } from '#ui/features/results/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

const metrics = createMetrics('search-results');

/** Counts how far down the list people look, and where they find what they open. */
export function countRowAt(
  name: 'impression' | 'launch',
  row: TypeaheadResult,
  rows: readonly TypeaheadResult[],
): void {
  // Positions begin at 1, so the third row gives 3, and a row that isn't in the list gives 0. Type
  // and uuid must both match.
  const position = 1 + rows.findIndex(({ type, uuid }) => type === row.type && uuid === row.uuid);
  metrics.recordCountRemote(name, 1, { position, source: row.type });
}

/** Counts what is shown and what is opened of it, while somebody is signed in. */
export function useResultImpressionMetrics({ isInternal = false } = {}) {
  const { surface, version } = useEnvironmentContext();
  const account = useAccount();
  const isSignedIn = account !== undefined;
  const teamID = account?.team?.id ?? 'no-team';
  // The loggers stay the same functions until one of the tags or the sign-in changes, so effects
  // may depend on them.
  return useMemo(() => {
    const count = (name: 'shown' | 'launched', brandedType: string, source: string) => {
      if (!isSignedIn) return;
      const tags = { brandedType, isInternal, source, surface, teamID, version };
      metrics.recordCountRemote(name, 1, tags);
    };
    const countResult = (name: 'shown' | 'launched') => (result: ReportedResult) =>
      count(name, result.brandedType || 'unknown', result.searchResultSource || 'unknown');
    const countRow = (name: 'shown' | 'launched') => (row: TypeaheadResult) => {
      // False where the result has no such key; false and empty text both fall back to the type of
      // the row below.
      const brandedType = 'brandedType' in row.result && row.result.brandedType;
      count(name, brandedType || row.type, 'local');
    };
    return {
      logResultShown: countResult('shown'),
      logResultLaunched: countResult('launched'),
      logTypeaheadResultShown: countRow('shown'),
      logTypeaheadResultLaunched: countRow('launched'),
    };
  }, [isSignedIn, isInternal, surface, teamID, version]);
}
