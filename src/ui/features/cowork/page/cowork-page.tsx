/*
 * Shows the agent's page behind a feature flag: the start, where a task begins, or the session
 * whose id is in the address. The address decides between them, so opening and leaving a session
 * are navigations and not state. The folder of a link has to pass the sharing gate before a task
 * can start from the page. A started task is held as firstPrompt until the session's view reports
 * that it is ready.
 */
import { useAtomValue } from 'jotai';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { useNavigate, useParams } from 'react-router';
import { cloudHosts } from '#api/cloud-hosts.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { useFeatureFlagsLoaded } from '#ui/page/flags/flag-store.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { PageNotFound } from '#ui/shell/pages/page-not-found.tsx';
import { EmbeddedHeader } from '../folders/embedded-header.tsx';
import { CoworkLandingView } from '../landing/cowork-landing-view.tsx';
import { useReturnText } from '../prompt/return-text.ts';
import * as styles from './cowork-page.css.ts';
import { embeddedOverrideAtom } from './developer-switches.ts';
import { SessionChatHeader } from './session-chat-header.tsx';
import { SessionDetailView } from './session-detail-view.tsx';
import { SessionSidebar } from './session-sidebar.tsx';
import { useCoworkLink } from './use-cowork-link.ts';
import { useDeepLinkSharingGate } from './use-deep-link-sharing-gate.tsx';
import { useFirstPrompt } from './use-first-prompt.ts';
import { useLinkedAction } from './use-linked-action.ts';
import {
  leaveDeletedSession,
  removeSession,
  useSessions,
  useUnlistedSession,
} from './use-sessions.ts';

/** For users who have cowork. */
export function CoworkPage() {
  const areFlagsLoaded = useFeatureFlagsLoaded();
  const isOn = useFeatureEnabled('vesk_2026_02_18_cowork');
  if (isOn) return <CoworkPageCore />;
  // Draws nothing while the flags are loading. Otherwise users who have cowork would see the page
  // for a wrong address first.
  return areFlagsLoaded && <PageNotFound />;
}

/**
 * The session that the address names, as it was listed last. One that is deleted, perhaps on another device,
 * stays until the page is left: the user may be writing in it, or in a file beside it.
 */
function useShownSession(listed: CoworkSession | undefined, id: string | undefined) {
  const [last, setLast] = useState(listed);
  // Setting state while rendering makes React render this component again at once, before its
  // children. The comparison ends that after one round.
  if (listed && listed !== last) setLast(listed);
  // The remembered session counts only for its own id. After going from "a" to an unlisted "b",
  // the result is undefined and not "a".
  return listed ?? (last?.id === id ? last : undefined);
}

/** An agent at work in a folder of the user's cloud: the start of a task, or the session that the address names. */
function CoworkPageCore() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { threadId } = useParams();
  const isEmbedded = useAtomValue(embeddedOverrideAtom);
  const { sessions, status, retry } = useSessions();
  const listed = sessions.find(({ id }) => id === threadId);
  const session = useShownSession(listed, threadId);
  const { firstPrompt, start, forget } = useFirstPrompt(session === undefined);
  const { link, linkKey, fieldId, forgetAction } = useCoworkLink();
  const returnText = useReturnText();
  const [hasSidebar, setHasSidebar] = useState(false);
  // Handed to the sidebar's button while the sidebar is open and to the header's while it isn't,
  // so it points at the one on screen.
  const toggleRef = useRef<HTMLButtonElement>(null);
  /** One button gives way to the other, and the keyboard goes along. */
  const toggleSidebar = () => {
    // The new button has to be in the document before the next line. Without flushSync the ref
    // would still hold the button that is about to go.
    flushSync(() => setHasSidebar(!hasSidebar));
    toggleRef.current?.focus();
  };

  // Adds an entry to the history, so that the user can go back to the session. leaveAddress
  // replaces the entry instead.
  const goHome = () => {
    forget();
    void navigate('/cowork');
  };
  /** Where the address leads nowhere, or the user doesn't want to follow it. */
  const leaveAddress = () => void navigate('/cowork', { replace: true });
  const openSession = (id: string) => void navigate(`/cowork/${encodeURIComponent(id)}`);
  // Also true when no prompt is held at all. Without an id in the address it is false, as a task
  // that is still being started must not be forgotten. The view below gets no foreign prompt even
  // in the render before the effect runs.
  const isForOther = threadId !== undefined && firstPrompt?.sessionId !== threadId;
  useEffect(() => {
    if (isForOther) forget();
  }, [isForOther, forget]);

  // Beside a session's id neither the gate nor the action gets anything from the link: no question
  // is asked and nothing is sent.
  const gate = useDeepLinkSharingGate(threadId ? undefined : link.folder, leaveAddress);
  const isActing = useLinkedAction({
    link: threadId ? {} : link,
    linkKey,
    mayStart: gate.isPassed,
    forgetAction,
    onStart: start,
    onReturn: (text) => returnText(fieldId, text),
  });

  const list = { sessions, onSelect: openSession };
  const embeddedHeader: ReactNode = isEmbedded && (
    <EmbeddedHeader
      title={t('cowork')}
      sessions={sessions}
      onSelectSession={openSession}
      onRemoveSession={removeSession}
      onNewTask={goHome}
      onOpenCowork={openOnTheWeb}
    />
  );
  const isUnlisted = threadId !== undefined && !listed;
  // An id is missing from the list also while that is loading or after it failed. Only a list that
  // is ready says something about the session, so until then no id is passed.
  useUnlistedSession(isUnlisted && status === 'ready' ? threadId : undefined, () => {
    leaveAddress();
    // Only a session that was shown can hold a text to bring back. Where the address never led to
    // a listed one, leaving is enough.
    if (session) leaveDeletedSession(session.id, (text) => returnText('cowork', text));
  });
  // A remembered session is shown even when it is no longer listed. For an unknown id there is a
  // spinner, unless the list failed: then the start is drawn, which offers to try again. The keys
  // give each session and each link a view with fresh state.
  return (
    <div className={styles.page}>
      {gate.dialog}
      {session ? (
        <>
          {hasSidebar && !isEmbedded && (
            <SessionSidebar
              {...list}
              activeSessionId={session.id}
              onNewTask={goHome}
              onCollapse={toggleSidebar}
              toggleRef={toggleRef}
            />
          )}
          <SessionDetailView
            key={session.id}
            session={session}
            firstPrompt={isForOther ? undefined : firstPrompt?.submission}
            onReady={forget}
            isEmbedded={isEmbedded}
            renderHeader={(agentStatus) =>
              embeddedHeader || (
                <SessionChatHeader
                  session={session}
                  agentStatus={agentStatus}
                  {...(!hasSidebar && {
                    onExpandSidebar: toggleSidebar,
                    onBack: goHome,
                    toggleRef,
                  })}
                />
              )
            }
          />
        </>
      ) : (
        <div className={styles.content}>
          {embeddedHeader}
          {isUnlisted && status !== 'failed' ? (
            <div className={styles.waiting} role="status">
              <Spinner aria-valuetext={t('cowork_initializing_session')} />
            </div>
          ) : (
            <CoworkLandingView
              key={linkKey}
              {...list}
              link={link}
              fieldId={fieldId}
              isStarting={isActing || (firstPrompt !== undefined && !firstPrompt.sessionId)}
              // Who is quicker than the question about sharing gets their text back, and the question.
              onStart={async (...task) => gate.isPassed && start(...task)}
              status={status}
              onRetry={retry}
              onRemove={removeSession}
            />
          )}
        </div>
      )}
    </div>
  );
}

function openOnTheWeb(): void {
  // Without a web origin in the build settings, the address is made from the cloud's API host.
  openExternalUrl(`${buildSettings.webOrigin || cloudHosts().api}/cowork`);
}
