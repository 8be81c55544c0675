/*
 * Draws one past run as a list row: a sign for its agent, a link that opens the run, and the
 * delete button beside the link, as a button mustn't stand inside one. The texts that may be
 * absent are worked out first, and the link's label and the visible line then filter the same
 * values, so both tell of a failure alike.
 */
import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AgenticApp, AgenticAppRun } from '#services/agentic-apps/contract.ts';
import { ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { Agents, Clock } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { StackSign } from '#ui/design/stack-sign/stack-sign.tsx';
import { defaultAgentIcon } from '../looks/default-agent-icon.ts';
import { RunLink } from '../run/run-link.tsx';
import { DeleteRunButton } from './delete-run-button.tsx';
import * as styles from './past-runs.css.ts';
import { useDeleteRun } from './use-delete-run.ts';

export interface PastRunRowProps {
  /**
   * May lack the agent of a run. The row then shows a general icon and no agent name, but still
   * opens and deletes, as both take their ids from the run.
   */
  appsById: ReadonlyMap<string, AgenticApp>;
  run: AgenticAppRun;
}

export function PastRunRow({ appsById, run }: PastRunRowProps) {
  const { t } = useTranslation();
  // Bound to the agent here, while the run itself is handed over on the click.
  const { isDeleting, askToDelete } = useDeleteRun(run.appId, 'PastRunsList');
  const app = appsById.get(run.appId);
  // Markdown is stripped before the test for emptiness, so a preview without any plain text counts
  // as untitled too. It takes || for that, as ?? would let an empty string through.
  const title =
    markdownToPlainText(run.conversationPreview ?? '') || t('agent_studio_past_runs_untitled');
  // Without a schedule this stays falsy, which hides the clock and drops out of the link's label.
  const scheduled = run.scheduleId && t('agent_run_history_scheduled_run');
  const age = formatTimeAgo(run.startedAtMs, { capitalize: true });
  // False unless the run has failed, and then filtered out: the head ends with "age · failed" for
  // a failed run and with the age alone for others.
  const failed = run.status === 'failed' && t('cowork_status_failed');
  return (
    <li className={styles.row}>
      <span className={styles.tile}>
        {app ? (
          <StackSign size={40} color={app.colorIndex}>
            {app.icon || defaultAgentIcon}
          </StackSign>
        ) : (
          <UIIcon src={Agents} width={24} height={24} />
        )}
        {scheduled && (
          <span className={styles.clock} title={scheduled}>
            <UIIcon src={Clock} width={10} height={10} />
          </span>
        )}
      </span>
      <RunLink
        appId={run.appId}
        runId={run.runId}
        className={styles.link}
        aria-label={[t('agent_studio_past_runs_open', { title }), scheduled, failed]
          .filter(Boolean)
          .join(', ')}
      >
        <span className={styles.head}>
          {app?.title && <strong className={styles.agent}>{app.title}</strong>}
          {app?.title && age && ' · '}
          {[age, failed].filter(Boolean).join(' · ')}
        </span>
        <span className={styles.title}>{title}</span>
      </RunLink>
      <span className={styles.tools}>
        <DeleteRunButton run={title} isDeleting={isDeleting} onDelete={() => askToDelete(run)} />
      </span>
      <UIIcon src={ChevronRight} size="small" className={styles.chevron} />
    </li>
  );
}
