/*
 * Lists the queries that are in an error state in the query cache and lets the user invalidate one
 * or all. `useQueryErrors` takes a snapshot of the cache, and `QueryErrorsTable` sorts and draws
 * it. The list doesn't follow the cache by itself: it changes when `refresh` runs, on mount and
 * after an invalidation.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useCallback, useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Table } from '#ui/design/table/table.tsx';
import { Text } from '#ui/design/text/text.tsx';
import * as styles from '../developer.css.ts';

export interface FailedQuery {
  /** The key of the query as JSON text. */
  queryKey: string;
  /**
   * The cache's own hash of the key. It identifies the row and picks the query to invalidate.
   */
  hash: string;
  error: string;
  /** Of its last answer, in milliseconds since the epoch; 0 for none. */
  lastUpdated: number;
  /**
   * Failures of the latest fetch with its retries, not a total: the library starts again from 0
   * with a new fetch.
   */
  fetchFailureCount: number;
}

type SortKey = 'queryKey' | 'error' | 'fetchFailureCount';

/** What this window has asked in vain, as it was when this was opened or somebody asked anew. */
export function useQueryErrors(): { queries: readonly FailedQuery[]; refresh: () => void } {
  const client = useQueryClient();
  const [queries, setQueries] = useState<readonly FailedQuery[]>([]);
  // Copies plain values out of the cache. The most recently answered queries come first, and those
  // that never had data, with time 0, go last.
  const refresh = useCallback(() => {
    const failed = client
      .getQueryCache()
      .getAll()
      .filter(({ state }) => state.status === 'error')
      .map(({ queryKey, queryHash, state }) => ({
        queryKey: JSON.stringify(queryKey),
        hash: queryHash,
        error: state.error instanceof Error ? state.error.message : String(state.error),
        lastUpdated: state.dataUpdatedAt,
        fetchFailureCount: state.fetchFailureCount,
      }))
      .sort((a, b) => b.lastUpdated - a.lastUpdated);
    setQueries(failed);
  }, [client]);
  // Runs after the first render, so the list is empty for that one render.
  useEffect(refresh, [refresh]);
  return { queries, refresh };
}

export function QueryErrorsTable() {
  const { t } = useTranslation();
  const client = useQueryClient();
  const { queries, refresh } = useQueryErrors();
  const [sort, setSort] = useState<{ key: SortKey; direction: 'asc' | 'desc' }>();
  // Has to stay below the hooks, which must run in the same order on every render.
  if (queries.length === 0) return <Text>✅ {t('query_cache_errors_no_errors')}</Text>;

  // Without a hash the filter is `undefined`, which matches every query in the cache, not just the
  // failed ones listed here.
  const invalidate = async (hash?: string) => {
    // Settles once the refetches it starts have ended, whether they succeed or fail. Reading the
    // cache before that would show the old state.
    await client.invalidateQueries(
      hash ? { predicate: ({ queryHash }) => queryHash === hash } : undefined,
    );
    refresh();
  };
  // Until a header is clicked, the order of the snapshot stands. `toSorted` copies, so the state
  // array isn't changed.
  const sorted = sort ? queries.toSorted((a, b) => compare(a, b, sort.key)) : queries;
  const shown = sort?.direction === 'desc' ? sorted.toReversed() : sorted;
  // The first click on a column sorts it ascending, the second descending, the third ascending
  // again. Moving to another column starts with ascending.
  const header = (key: SortKey, label: string, width?: number) => (
    <Table.HeaderCell
      style={{ width }}
      sortDirection={sort?.key === key ? sort.direction : 'none'}
      onSort={() =>
        setSort({ key, direction: sort?.key === key && sort.direction === 'asc' ? 'desc' : 'asc' })
      }
    >
      {label}
    </Table.HeaderCell>
  );
  return (
    <div className={styles.block}>
      <div>
        <Button variant="primary" size="small" onClick={() => void invalidate()}>
          {t('query_cache_errors_invalidate_all')}
        </Button>
      </div>
      <div className={styles.wide}>
        <Table aria-label={t('query_cache_errors')} spacing="large" hasDividers>
          <Table.Header>
            <Table.Row>
              {header('queryKey', t('query_cache_errors_table_query_key'))}
              {header('error', t('query_cache_errors_table_error'))}
              {header('fetchFailureCount', t('query_cache_errors_table_fetch_failure_count'), 120)}
              <Table.HeaderCell style={{ width: 120 }}>
                {t('query_cache_errors_table_action')}
              </Table.HeaderCell>
            </Table.Row>
          </Table.Header>
          <Table.Body>
            {shown.map(({ hash, queryKey, error, fetchFailureCount }) => (
              <Table.Row key={hash}>
                <Table.Cell>{queryKey}</Table.Cell>
                <Table.Cell>{error}</Table.Cell>
                <Table.Cell>{fetchFailureCount}</Table.Cell>
                <Table.Cell>
                  <Button variant="transparent" size="small" onClick={() => void invalidate(hash)}>
                    {t('query_cache_errors_invalidate')}
                  </Button>
                </Table.Cell>
              </Table.Row>
            ))}
          </Table.Body>
        </Table>
      </div>
    </div>
  );
}

/**
 * Counts are compared as numbers, so 10 comes after 9, which a comparison as text would reverse.
 */
function compare(a: FailedQuery, b: FailedQuery, key: SortKey): number {
  return key === 'fetchFailureCount' ? a[key] - b[key] : a[key].localeCompare(b[key]);
}
