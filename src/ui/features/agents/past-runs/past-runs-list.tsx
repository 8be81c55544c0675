/*
 * Shows past runs as rows and keeps fetching further pages without being asked. The query hook
 * supplies the rows and the paging state; an effect requests the next page whenever one is due and
 * nothing is loading or has failed. Loading, an error without rows, and an empty result each
 * return early, so the list is drawn just when there are rows. The button below it calls the same
 * fetch and is the way on after a failed page.
 */
import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AgenticApp } from '#services/agentic-apps/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { History } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { useAllAgenticAppRuns } from '../model/agent-runs.ts';
import { PastRunRow } from './past-run-row.tsx';
import * as styles from './past-runs.css.ts';

/**
 * The names serve as React keys; their number sets how many skeleton rows appear.
 */
const placeholders = ['first', 'second', 'third', 'fourth'];

/** What the user's agents have done, the newest first. */
export function PastRunsList({ apps }: { apps: readonly AgenticApp[] }) {
  const { t } = useTranslation();
  const { runs, isLoading, isError, refetch, ...pages } = useAllAgenticAppRuns();
  const { data, hasNextPage, isFetchingNextPage, isFetchNextPageError, fetchNextPage } = pages;
  /** How many pages are before the one that is due. A page that has failed waits for the button. */
  const pagesBefore =
    hasNextPage && !isFetchingNextPage && !isFetchNextPageError ? data?.pages.length : undefined;
  // The page count makes the effect run again after each arrival. With one page loaded it is 1 and
  // page two is fetched; meanwhile it is undefined, then 2, and page three follows. After a
  // failure it stays undefined, so there is no loop of failing requests.
  useEffect(() => {
    if (pagesBefore) void fetchNextPage();
  }, [pagesBefore, fetchNextPage]);

  if (isLoading) {
    return (
      <div aria-busy>
        {placeholders.map((name) => (
          <div key={name} className={styles.row}>
            <Skeleton.Box width={40} height={40} />
            <div className={styles.placeholder}>
              <Skeleton.Box width={180} height={12} />
              <Skeleton.Box width={360} height={12} />
            </div>
          </div>
        ))}
      </div>
    );
  }
  // An error replaces the list only when there are no rows. If a later page fails, the rows
  // already loaded stay.
  if (isError && runs.length === 0) {
    return (
      <div role="alert" className={styles.message}>
        <p>{t('agent_studio_past_runs_error')}</p>
        <Button variant="opacity" onClick={() => void refetch()}>
          {t('agent_studio_past_runs_try_again')}
        </Button>
      </div>
    );
  }
  if (runs.length === 0) {
    return (
      <div className={styles.message}>
        <UIIcon src={History} width={32} height={32} />
        <p>{t('agent_studio_past_runs_empty_state_message')}</p>
      </div>
    );
  }
  const appsById = new Map(apps.map((app) => [app.appId, app]));
  // The row key joins agent and run, so equal run ids of two agents don't collide.
  return (
    <>
      <ul className={styles.list}>
        {runs.map((run) => (
          <PastRunRow key={`${run.appId}:${run.runId}`} run={run} appsById={appsById} />
        ))}
      </ul>
      {hasNextPage && (
        <div className={styles.more}>
          <Button
            variant="opacity"
            isLoading={isFetchingNextPage}
            onClick={() => void fetchNextPage()}
          >
            {t('agent_studio_past_runs_load_more')}
          </Button>
        </div>
      )}
    </>
  );
}
