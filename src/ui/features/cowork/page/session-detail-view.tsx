/*
 * Lays out an open session: the header, the chat and, once a file is opened, its preview beside
 * the chat or in its place. What can be done with the session is gathered in one object and passed
 * down by context, so that parts deep in the tree can open files, dialogs or earlier versions. The
 * chat reports its status upwards, from where it goes to the header and the same context. Dialog,
 * history and file are this view's own state and end with it.
 */
import { type ReactNode, useCallback, useMemo, useRef, useState } from 'react';
import type { CoworkAgentStatus } from '#chat-model/cowork/agent-status.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { FoldedNavigation } from '#ui/shell/navigation/navigation-state.ts';
import { FilePreviewPane } from '../files/file-preview-pane.tsx';
import { ApiPermissionsModal } from '../folders/api-permissions-modal.tsx';
import { VersionHistoryView } from '../history/version-history-view.tsx';
import type { PromptSubmission } from '../prompt/submission.ts';
import { SchedulesModal } from '../session/schedules-modal.tsx';
import { SessionChat } from '../session/session-chat.tsx';
import * as styles from './cowork-page.css.ts';
import { sessionFolderName } from './folder-name.ts';
import { type OpenSession, OpenSessionContext } from './open-session.ts';
import { noteFailure } from './report.ts';
import { useIsWide } from './use-is-wide.ts';
import { useOpenedFile } from './use-opened-file.ts';
import { useResizableSplit } from './use-resizable-split.ts';

export interface SessionDetailViewProps {
  session: CoworkSession;
  firstPrompt: PromptSubmission | undefined;
  /**
   * The page passes its forget here, so the call takes firstPrompt away and lets the chat's own
   * status through.
   */
  onReady: () => void;
  isEmbedded: boolean;
  /** Draws what stands above the chat. */
  renderHeader: (status: CoworkAgentStatus) => ReactNode;
}

/** Pixels from which on a file stands beside the chat. Below, it takes its place. */
const roomForBoth = 900;

/** An open session with what the user looks at beside it. Each one gets a view of its own. */
export function SessionDetailView({
  session,
  firstPrompt,
  onReady,
  isEmbedded,
  renderHeader,
}: SessionDetailViewProps) {
  const { t } = useTranslation();
  const panesRef = useRef<HTMLDivElement>(null);
  const isWide = useIsWide(panesRef, roomForBoth);
  const { ratio, handleProps } = useResizableSplit(panesRef);
  const [chatStatus, setChatStatus] = useState<CoworkAgentStatus>('initializing');
  // One value for both dialogs, so that they can't be open together. Undefined when neither is.
  const [dialog, setDialog] = useState<'permissions' | 'schedules'>();
  const [isHistoryShown, setIsHistoryShown] = useState(false);
  const { file, activeFile, leaveRef, selectLines, notePlace, close, openFile, openActivity } =
    useOpenedFile();
  // As long as a first prompt is held, the chat's reports are covered by "initializing". A new
  // session thus doesn't look idle before its task has begun.
  const agentStatus = firstPrompt ? 'initializing' : chatStatus;
  // Runs after sending and after restoring a version, since both lead back to the chat.
  const hideHistory = useCallback(() => setIsHistoryShown(false), []);
  const closeDialog = () => setDialog(undefined);

  // Everything that reads the context renders again when this object changes. The state setters
  // are stable and need no place among the dependencies, but openFile and openActivity have to
  // keep their identity for the memo to be of use.
  const openSession = useMemo<OpenSession>(
    () => ({
      session,
      agentStatus,
      isEmbedded,
      folderName: sessionFolderName(session, t),
      openFolder: () => void openInBrowser(session.id),
      ...(session.isActive && {
        // In an inactive session both actions are absent, so whoever offers them has to check
        // first. The permissions dialog below is bound to the same condition.
        showPermissions: () => setDialog('permissions'),
        showSchedules: () => setDialog('schedules'),
      }),
      // The updater gets the current value. Reading isHistoryShown here would freeze the one from
      // when the object was made, as it isn't a dependency.
      toggleVersionHistory: () => setIsHistoryShown((isShown) => !isShown),
      openFile,
      openActivity,
    }),
    [session, agentStatus, isEmbedded, t, openFile, openActivity],
  );

  // In a narrow view the chat is hidden and not removed while a file is open, so its state, such
  // as a text being written, is still there afterwards. Without a file it has no inline share and
  // fills the row.
  return (
    <OpenSessionContext value={openSession}>
      <div className={styles.content}>
        {renderHeader(agentStatus)}
        <div ref={panesRef} className={styles.panes}>
          <div
            className={styles.pane}
            style={file && isWide ? { flexGrow: ratio } : undefined}
            hidden={file !== undefined && !isWide}
          >
            <SessionChat
              session={session}
              firstPrompt={firstPrompt}
              onReady={onReady}
              onStatusChange={setChatStatus}
              activeFile={activeFile}
              onSent={hideHistory}
            >
              {isHistoryShown && <VersionHistoryView session={session} onRestore={hideHistory} />}
            </SessionChat>
          </div>
          {file && (
            <>
              <FoldedNavigation />
              {isWide && (
                // biome-ignore lint/a11y/useSemanticElements: a line that can be dragged
                <div
                  role="separator"
                  className={styles.handle}
                  aria-label={t('cowork_file_preview_aria')}
                  {...handleProps}
                />
              )}
              <div className={styles.pane} style={isWide ? { flexGrow: 1 - ratio } : undefined}>
                <FilePreviewPane
                  key={file.key}
                  file={file}
                  path={activeFile?.filePath ?? file.filePath}
                  onClose={close}
                  onSelectLines={selectLines}
                  onFind={notePlace}
                  leaveRef={leaveRef}
                />
              </div>
            </>
          )}
        </div>
      </div>
      {session.isActive && (
        <ApiPermissionsModal
          open={dialog === 'permissions'}
          onRequestClose={closeDialog}
          sessionId={session.id}
        />
      )}
      {dialog === 'schedules' && (
        <SchedulesModal sessionId={session.id} onRequestClose={closeDialog} />
      )}
    </OpenSessionContext>
  );
}

/**
 * The caller drops the promise, so a failure has to be caught here. It is recorded, but the user
 * isn't told.
 */
async function openInBrowser(sessionId: string): Promise<void> {
  try {
    // The await keeps a rejected call inside the try. Without it the error would pass by the
    // catch.
    await getp('cowork-agent').sessionOpenFolder(sessionId);
  } catch (error) {
    noteFailure('Error opening session folder', error);
  }
}
