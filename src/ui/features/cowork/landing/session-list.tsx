/*
 * Draws sessions as full rows or as compact ones, and reports what is chosen or removed through
 * callbacks, without state of its own. Both forms share one actions menu, placed beside the row's
 * button because a button can't contain another. Update times are held in seconds, so both
 * multiply them by 1000 before formatting.
 */
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation, useUiLocale } from '#i18n/use-translation.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Clock, More, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { sessionFolderName } from '../page/folder-name.ts';
import { AgentStatusBadge, agentStatusLooks } from './agent-status.tsx';
import { compactTimeAgo } from './compact-time.ts';
import * as styles from './session-list.css.ts';

export interface SessionListProps {
  sessions: readonly CoworkSession[];
  onSelect: (id: string) => void;
  /**
   * Gets the whole session, where onSelect gets just the id. The list neither asks for
   * confirmation nor takes the row out: it goes when `sessions` comes without it.
   */
  onRemove: (session: CoworkSession) => void;
  /**
   * Undefined matches no session, so no row is marked as current.
   */
  activeSessionId?: string | undefined;
}

/** The user's sessions, with all that tells similar ones apart. */
export function SessionList({ sessions, onSelect, onRemove, activeSessionId }: SessionListProps) {
  const { t } = useTranslation();
  // Leaves out the labelled list too, so screen readers don't announce an empty one. The hook
  // stays above this return.
  if (sessions.length === 0) return null;
  return (
    <ul className={styles.list} aria-label={t('cowork_sessions_aria')}>
      {sessions.map((session) => (
        <li key={session.id} className={styles.row}>
          <StylelessButton
            className={styles.open}
            aria-current={session.id === activeSessionId ? 'page' : undefined}
            onClick={() => onSelect(session.id)}
          >
            <span className={styles.title}>{session.title}</span>
            <span className={styles.meta}>
              <UIIcon src={Clock} width={12} height={12} className={styles.clock} />
              <span className={styles.metaText}>
                {formatTimeAgo(session.lastUpdatedAt * 1000, { abbreviateDate: true })}
                {' · '}
                {sessionFolderName(session, t)}
              </span>
            </span>
          </StylelessButton>
          <SessionActions session={session} onRemove={onRemove} />
          <AgentStatusBadge status={session.status} />
        </li>
      ))}
    </ul>
  );
}

/**
 * The session's title in the label tells apart buttons that would otherwise sound the same in each
 * row.
 */
function SessionActions({
  session,
  onRemove,
}: Pick<SessionListProps, 'onRemove'> & { session: CoworkSession }) {
  const { t } = useTranslation();
  return (
    <span className={styles.actions}>
      <DropdownMenu
        minWidth={160}
        anchor={
          <IconButton
            variant="borderless"
            size="small"
            aria-label={t('cowork_actions_for_session', { title: session.title })}
          >
            <UIIcon src={More} />
          </IconButton>
        }
        config={{
          sections: [
            [
              {
                key: 'delete',
                title: t('delete'),
                tone: 'destructive',
                leftAccessory: <UIIcon src={Trash} size="small" />,
                onClick: () => onRemove(session),
              },
            ],
          ],
        }}
      />
    </span>
  );
}

/**
 * The active id must be passed here, if only as undefined, and onRemove may be left out; for
 * SessionList it is the other way round.
 */
export interface CompactSessionListProps extends Pick<SessionListProps, 'sessions' | 'onSelect'> {
  activeSessionId: string | undefined;
  /** Absent where sessions are only chosen. */
  onRemove?: SessionListProps['onRemove'];
}

/** The same for narrow places: only agents that are at it say how they are. */
export function CompactSessionList({
  sessions,
  onSelect,
  onRemove,
  activeSessionId,
}: CompactSessionListProps) {
  const { t } = useTranslation();
  // Needed for compactTimeAgo, which takes the locale as an argument.
  const locale = useUiLocale();
  if (sessions.length === 0) return null;
  return (
    <ul className={styles.list} aria-label={t('cowork_sessions_aria')}>
      {sessions.map((session) => {
        // The status decides what ends the row. An idle session from three hours ago isn't busy,
        // so compactTimeAgo counts 180 minutes, finds the hour as the largest unit that fits and
        // gives `3h` in English. Anything under a minute counts as one minute. A session in
        // `error` or `offline` shows its time as well, since neither is marked busy.
        const { id, title, status, lastUpdatedAt } = session;
        return (
          <li key={id} className={styles.compactItem}>
            <StylelessButton
              className={styles.compactRow}
              aria-current={id === activeSessionId ? 'page' : undefined}
              onClick={() => onSelect(id)}
            >
              <UIIcon src={Clock} width={12} height={12} className={styles.clock} />
              <span className={styles.compactTitle} title={title}>
                {title}
              </span>
              {agentStatusLooks[status].isBusy ? (
                <AgentStatusBadge status={status} />
              ) : (
                <span className={styles.compactTime}>
                  {compactTimeAgo(lastUpdatedAt * 1000, locale)}
                </span>
              )}
            </StylelessButton>
            {onRemove && <SessionActions session={session} onRemove={onRemove} />}
          </li>
        );
      })}
    </ul>
  );
}
