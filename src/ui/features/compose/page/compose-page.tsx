/*
 * Turns the address into a session on the screen. For "new" an id is begun and the address
 * replaced by that of the session, which renders this page again with the real id. From there the
 * availability of the session decides between a skeleton, a failure with a retry, and the open
 * session, while a hook watches the list of sessions for its deletion.
 */
import { useEffect, useRef, useState } from 'react';
import { Navigate, useNavigate, useParams } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { WritingSkeletonLoader } from '#ui/design/skeleton/writing-skeleton-loader.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { ComposeAnalyticsContextProvider } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { getComposeSessionTitle } from '../session/session-title.ts';
import { beginComposeSession, useSessionAvailability } from '../session/use-compose-session.ts';
import { useComposeSessions } from '../stores/compose-stores.ts';
import * as styles from './compose-page.css.ts';
import { OpenSession } from './open-session.tsx';

/** A compose session: the conversation with the writing assistant, and the draft. */
export function ComposePage() {
  const { sessionId = 'new' } = useParams();
  if (sessionId === 'new') return <NewSession />;
  // The key gives each session a fresh `SessionPage`. Without it the ref in `useLeaveWhenDeleted`
  // would still hold the previous session after a change of address, and could report that one as
  // deleted.
  return (
    <ComposeAnalyticsContextProvider>
      <SessionPage key={sessionId} sessionId={sessionId} />
    </ComposeAnalyticsContextProvider>
  );
}

function NewSession() {
  // The function is handed over, not called, so later renders keep the first id and begin no
  // further session.
  const [id] = useState(beginComposeSession);
  return <Navigate to={`/compose/${id}`} replace />;
}

function SessionPage({ sessionId }: { sessionId: string }) {
  const { t } = useTranslation();
  const { availability, loadAgain } = useSessionAvailability(sessionId);
  useLeaveWhenDeleted(sessionId);
  switch (availability) {
    case 'loading':
      return (
        <div className={styles.waiting}>
          <WritingSkeletonLoader />
        </div>
      );
    case 'failed':
      return (
        <div className={styles.failure} role="alert">
          {t('something_went_wrong')}
          <Button variant="opacity" onClick={loadAgain}>
            {t('retry')}
          </Button>
        </div>
      );
    case 'available':
      return <OpenSession sessionId={sessionId} />;
    default:
      return availability satisfies never;
  }
}

/** The session may be deleted in the list of all sessions while it is open, also on another machine. */
function useLeaveWhenDeleted(sessionId: string): void {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { sessions } = useComposeSessions();
  const listed = sessions?.find(({ id }) => id === sessionId);
  const last = useRef(listed);
  // Leaves only when a session that was listed is gone. A list that is still loading, or a new
  // session not yet in it, leaves the ref undefined and does nothing.
  useEffect(() => {
    if (last.current && !listed) {
      const sessionName = getComposeSessionTitle(last.current);
      showSnackbar({ title: t('compose_delete_session_snackbar_message', { sessionName }) });
      void navigate('/compose/new', { replace: true });
    }
    // Kept after the check, so the message can still name the session that has just vanished.
    last.current = listed;
  }, [listed, navigate, t]);
}
