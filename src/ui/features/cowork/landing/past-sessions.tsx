/*
 * Puts the session list under a heading and decides what stands there while it is empty:
 * placeholders during loading, an error with a retry after a failure, nothing at all once ready.
 * Sessions that are at hand stay visible whatever the status.
 */
import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { Failure } from '#ui/thread/messages/failure.tsx';
import { lookForSessions } from '../page/use-sessions.ts';
import * as styles from './landing.css.ts';
import { SessionList, type SessionListProps } from './session-list.tsx';

export interface PastSessionsProps extends SessionListProps {
  status: 'loading' | 'ready' | 'failed';
  onRetry: () => void;
}

/** What the user has had done. Nothing for those who begin. */
export function PastSessions({ status, onRetry, ...list }: PastSessionsProps) {
  const { t } = useTranslation();
  // Who comes back from a session may have begun others on another device.
  useEffect(lookForSessions, []);
  // SessionList draws nothing for an empty list, so placeholders or failure then stand alone below
  // the heading.
  const isEmpty = list.sessions.length === 0;
  // Must stay below the hooks, which React needs in the same order on every render.
  if (isEmpty && status === 'ready') return null;
  return (
    <section aria-label={t('cowork_past_sessions')}>
      <h2 className={styles.listTitle}>{t('cowork_past_sessions')}</h2>
      {isEmpty && status === 'failed' && (
        <Failure text={t('cowork_session_list_load_failed')} onRetry={onRetry} />
      )}
      {isEmpty &&
        status === 'loading' &&
        [230, 310, 280].map((width) => (
          <div key={width} className={styles.waitingRow}>
            <Skeleton.Box width={width} height={12} />
            <Skeleton.Box width={130} height={10} />
          </div>
        ))}
      <SessionList {...list} />
    </section>
  );
}
