/*
 * Decides what stands under a session's thread: the agent's questions if there are some, else the
 * panel for a pending plan, else the prompt. An approval request is shown above whichever of these
 * it is, and a failed send below. Requests are derived from `state.turnProgress` on each render
 * and answered through `respond`. What the user writes leaves through `send`, and goes back into
 * the field when it didn't get through.
 */
import { useStore } from 'jotai';
import { type RefObject, useEffect, useRef } from 'react';
import { withFileContextHeader } from '#chat-model/cowork/file-context.ts';
import type { CoworkItem, CoworkSessionState } from '#chat-model/cowork/session-state.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import type { ThreadHandle } from '#ui/thread/thread-handle.ts';
import { ApprovalPrompt } from '../approvals/approval-prompt.tsx';
import { approvalRequestOf, questionsRequestOf } from '../approvals/approval-request.ts';
import { QuestionsPanel } from '../approvals/questions-panel.tsx';
import type { ActiveFile } from '../files/active-file.ts';
import { CoworkPrompt } from '../prompt/cowork-prompt.tsx';
import { fieldOfSession } from '../prompt/keep-prompt.ts';
import { ModelOfSession } from '../prompt/model-picker.tsx';
import { useReturnText } from '../prompt/return-text.ts';
import { SessionFolderButton } from '../prompt/session-folder-button.tsx';
import type { PromptSubmission, SendPrompt } from '../prompt/submission.ts';
import * as styles from './session-chat.css.ts';
import { useActiveFileChip } from './use-active-file-chip.ts';
import { useNextMode } from './use-next-mode.ts';
import { usePlanApproval } from './use-plan-approval.tsx';
import { useSessionActions } from './use-session-actions.ts';

export interface SessionFooterProps {
  session: CoworkSession;
  /** Undefined while the session or its first prompt is on its way. */
  state: CoworkSessionState | undefined;
  /**
   * Gives the mode until `state` has arrived with the session's own.
   */
  firstPrompt: PromptSubmission | undefined;
  items: readonly CoworkItem[];
  sending: {
    isSending: boolean;
    hasFailed: boolean;
    forgetFailure: () => void;
    send: SendPrompt;
  };
  activeFile: ActiveFile | undefined;
  threadRef: RefObject<ThreadHandle | null>;
}

/** What the agent waits for, and where the user tells it more. */
export function SessionFooter({
  session,
  state,
  firstPrompt,
  items,
  sending,
  activeFile,
  threadRef,
}: SessionFooterProps) {
  const { t } = useTranslation();
  const store = useStore();
  const returnText = useReturnText();
  const { respond, stop, preWarm } = useSessionActions(session.id);
  const { isSending, hasFailed, forgetFailure, send } = sending;
  // The session's mode wins over the first prompt's, and 'plan' is the last resort. A choice of
  // the user holds until this value changes: one made over a first prompt in 'default' is dropped
  // when the state arrives with 'plan'.
  const [mode, setMode] = useNextMode(state?.collaborationMode ?? firstPrompt?.mode ?? 'plan');
  const { file, dismiss, findFile } = useActiveFileChip(activeFile);
  const fieldId = fieldOfSession(session.id);
  // Also false while there is no state, so a missing state counts as busy: no plan panel, and a
  // prompt that looks as if it were running.
  const isIdle = state?.turnProgress.status === 'idle';
  // Read without a subscription, so that a keystroke in the prompt doesn't render the whole footer
  // through this atom. The value is that of the last render.
  const isInterrupting = store.get(unsentTextAtom(fieldId)) !== '';

  const approval = state && approvalRequestOf(state.turnProgress);
  const questions = state && questionsRequestOf(state.turnProgress);
  const planPanel = usePlanApproval({
    sessionId: session.id,
    items,
    mode,
    send,
    isInterrupting,
    isFree: isIdle && !isSending,
  });
  // Questions go before a plan. The key is the request's id, so a second request gets a fresh
  // panel and not the answers begun for the first. Without either the value is undefined, which
  // lets `??` below fall through to the prompt.
  const panel = questions ? (
    <QuestionsPanel
      key={questions.requestId}
      sessionId={session.id}
      request={questions}
      isInterrupting={isInterrupting}
      onAnswer={(result) => respond(questions.requestId, result)}
      onDismiss={stop}
    />
  ) : (
    planPanel
  );
  useKeyboardAfterPanel(threadRef, panel !== undefined);

  const connectionNotice = state?.isConnectionLost ? t('cowork_session_stream_error') : undefined;
  useAnnounced(connectionNotice);

  return (
    <div className={styles.foot}>
      {connectionNotice && <div className={styles.notice}>{connectionNotice}</div>}
      {approval && (
        <ApprovalPrompt
          key={approval.requestId}
          request={approval}
          items={state.items}
          onAnswer={(result) => respond(approval.requestId, result)}
        />
      )}
      {panel ?? (
        <div
          className={styles.prompt}
          data-is-behind={approval !== undefined}
          onInput={() => {
            // Input events bubble up from the field, so this runs at every keystroke. `preWarm`
            // calls the agent at the first one and returns early after that.
            preWarm();
            forgetFailure();
          }}
        >
          <CoworkPrompt
            fieldId={fieldId}
            mode={mode}
            onModeChange={setMode}
            model={<ModelOfSession session={session} />}
            folder={<SessionFolderButton />}
            file={file}
            onDismissFile={() => {
              // The file goes from the prompt, and the focus is put back where the user writes.
              dismiss();
              threadRef.current?.focusPrompt();
            }}
            isDisabled={!state}
            isRunning={!isIdle || isSending}
            onStop={state && !isIdle ? stop : undefined}
            onSend={async (text) => {
              // The first version has the file as it was at the last render. `latest` is a
              // function so that the lookup by id, a call to the service, is made only when `send`
              // asks for it. Both start from the bare text, so the header is never put on twice.
              const prompt = withFileContextHeader(text, file);
              const latest = async () => withFileContextHeader(text, await findFile());
              // The bare `text` goes back to the field, not `prompt`, or the user would find the
              // file header in what they wrote.
              if (!(await send({ prompt, mode }, latest))) returnText(fieldId, text);
            }}
          />
        </div>
      )}
      {hasFailed && (
        <div className={styles.failure} role="alert">
          {t('cowork_send_message_failed')}
        </div>
      )}
    </div>
  );
}

/** A panel that goes leaves the keyboard nowhere. */
function useKeyboardAfterPanel(threadRef: RefObject<ThreadHandle | null>, hasPanel: boolean): void {
  // Starts with the value of the first render, so a footer that mounts without a panel doesn't
  // count as one whose panel has just closed.
  const hadPanel = useRef(hasPanel);
  useEffect(() => {
    // Compare first, then remember: true to false calls `keepKeyboard`, while false to false and
    // false to true don't. The other way round no change would ever be seen.
    if (hadPanel.current && !hasPanel) threadRef.current?.keepKeyboard();
    hadPanel.current = hasPanel;
  }, [threadRef, hasPanel]);
}
