/*
 * Shows the runs of one agent as cards that link to them, with a button on each to delete it. The
 * loaded runs come from a query that fetches by pages, and the component puts the current run in
 * front when the list lacks it, then cuts the result to the number of cards to show. That number
 * and the folded state of narrow windows are local, while deletion goes through one shared hook
 * whose callback moves the window on if the open run is gone.
 */
import { useState } from 'react';
import { useNavigate } from 'react-router';
import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import { formatMoment } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AgenticAppRun } from '#services/agentic-apps/contract.ts';
import { useIsNarrowWindow } from '#ui/design/breakpoints/window-size.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ChevronDown } from '#ui/design/icons/component-glyphs.ts';
import { ChevronUp, Clock } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { agentRunPath, useAgenticAppRuns } from '../model/agent-runs.ts';
import { DeleteRunButton } from '../past-runs/delete-run-button.tsx';
import { useDeleteRun } from '../past-runs/use-delete-run.ts';
import * as styles from './run-cards.css.ts';
import { RunLink } from './run-link.tsx';

/**
 * Cards shown at first, and how many more each press of the button adds.
 */
const pageSize = 20;

export interface AgentRunHistoryCardsProps {
  appId: string;
  currentRunId: string | undefined;
  /** The cloud's id of the chat that holds the current run. */
  conversationId: string | undefined;
}

/**
 * Only the two ids are certain. A current run that the list lacks is built from the props and has
 * no start time, schedule or preview, so the card must cope without them.
 */
type ListedRun = Pick<AgenticAppRun, 'runId' | 'conversationId'> & Partial<AgenticAppRun>;

/** What an agent has done before, the newest first. */
export function AgentRunHistoryCards({
  appId,
  currentRunId,
  conversationId,
}: AgentRunHistoryCardsProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { runs, isLoading, hasNextPage, isFetchingNextPage, fetchNextPage } =
    useAgenticAppRuns(appId);
  // Counts cards and not fetched pages, so cards that are already loaded can be held back until
  // asked for.
  const [visibleCount, setVisibleCount] = useState(pageSize);
  const isNarrow = useIsNarrowWindow();
  const [isUnfolded, setIsUnfolded] = useState(false);
  // Deleting another run leaves the window where it is. When the open run goes, the first other
  // run in the list takes its place, or the agents page if there is none. The list may still hold
  // the deleted run at this moment, hence the comparison of ids. Replacing the history entry keeps
  // the way back from leading to a deleted run.
  const { isDeleting, askToDelete } = useDeleteRun(appId, 'AgentRunHistoryCards', (deleted) => {
    if (deleted !== currentRunId) return;
    const next = runs.find(({ runId }) => runId !== deleted);
    void navigate(next ? agentRunPath(appId, next.runId) : '/agents', { replace: true });
  });

  // Once the list holds the current run, the entry made from the props is dropped, so no run
  // appears twice and the keys stay unique.
  const isListed = runs.some(({ runId }) => runId === currentRunId);
  const current = currentRunId && !isListed ? [{ runId: currentRunId, conversationId }] : [];
  const items: ListedRun[] = [...current, ...runs];
  const heading = t('agent_run_history_heading');
  // With a current run to show, the list appears at once, even while the others load. The skeleton
  // is only for a load with nothing to show, and an agent without runs gets no section.
  if (items.length === 0) return isLoading ? <HistorySkeleton heading={heading} /> : null;

  // A wide window ignores the folded state, and a narrow one starts folded.
  const isShown = !isNarrow || isUnfolded;
  const showMore = () => {
    setVisibleCount(visibleCount + pageSize);
    // Fetches only when the loaded cards can't fill the new count. With 20 shown and 45 loaded, 40
    // fit and nothing is fetched; with 30 loaded, 40 exceed them and the next page is requested.
    if (hasNextPage && visibleCount + pageSize > items.length) void fetchNextPage();
  };
  return (
    <section className={styles.section} aria-label={heading}>
      <h3 className={styles.heading}>
        {heading}
        {isNarrow && (
          <IconButton
            variant="borderless"
            size="small"
            aria-label={heading}
            aria-expanded={isUnfolded}
            onClick={() => setIsUnfolded(!isUnfolded)}
          >
            <UIIcon src={isUnfolded ? ChevronUp : ChevronDown} />
          </IconButton>
        )}
      </h3>
      {isShown && (
        <ul className={styles.list}>
          {items.slice(0, visibleCount).map((run) => (
            <RunCard
              key={run.runId}
              appId={appId}
              run={run}
              isCurrent={run.runId === currentRunId}
              isDeleting={isDeleting}
              onDelete={() => askToDelete(run)}
            />
          ))}
        </ul>
      )}
      {isShown && (items.length > visibleCount || hasNextPage) && (
        <Button variant="borderless" size="small" isLoading={isFetchingNextPage} onClick={showMore}>
          {t('agent_run_history_load_more')}
        </Button>
      )}
    </section>
  );
}

interface RunCardProps {
  appId: string;
  run: ListedRun;
  isCurrent: boolean;
  /**
   * One flag for the whole list: each card gets the same value, whichever run is being deleted.
   */
  isDeleting: boolean;
  onDelete: () => void;
}

function RunCard({ appId, run, isCurrent, isDeleting, onDelete }: RunCardProps) {
  const { t } = useTranslation();
  const { runId, startedAtMs, scheduleId, conversationPreview = '' } = run;
  // Stands in for the time when the run has no start time or the formatted text is empty.
  const untitled = t(isCurrent ? 'agent_run_history_current_run' : 'agent_run_history_untitled');
  const title = (startedAtMs && formatMoment(startedAtMs)) || untitled;
  const scheduled = scheduleId && t('agent_run_history_scheduled_run');
  // The preview may hold markdown, which would show as raw signs in the card and be read out in
  // the link's label. An empty result leaves out the preview line and its part of the label.
  const preview = markdownToPlainText(conversationPreview);
  return (
    <li className={styles.card}>
      <RunLink
        appId={appId}
        runId={runId}
        className={styles.link}
        aria-current={isCurrent ? 'page' : undefined}
        aria-label={[title, scheduled, preview].filter(Boolean).join(', ')}
      >
        <span className={styles.time}>
          {title}
          {scheduled && (
            <Tooltip title={scheduled} ariaDescription="">
              <span className={styles.clock}>
                <UIIcon src={Clock} width={12} height={12} />
              </span>
            </Tooltip>
          )}
        </span>
        {preview && <span className={styles.preview}>{preview}</span>}
      </RunLink>
      <span className={styles.tools}>
        <DeleteRunButton run={title} isDeleting={isDeleting} onDelete={onDelete} />
      </span>
    </li>
  );
}

/**
 * Uses the same section and heading as the loaded list, so the heading stays in place when the
 * cards arrive.
 */
function HistorySkeleton({ heading }: { heading: string }) {
  return (
    <section className={styles.section} aria-label={heading} aria-busy>
      <h3 className={styles.heading}>{heading}</h3>
      {['first', 'second', 'third'].map((name) => (
        <div key={name} className={styles.placeholder}>
          <Skeleton.Box width={120} height={12} />
          <Skeleton.Box width={220} height={10} />
        </div>
      ))}
    </section>
  );
}
