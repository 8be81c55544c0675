/*
 * Takes a first submission through two calls, creating the session and then sending the prompt to
 * it, while the state lets the page show the prompt before either has finished. The two fail
 * differently: without a session the caller is told false, but a prompt that fails later is put
 * back into the new session's field.
 */
import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { parseFileContextPrefix } from '#chat-model/cowork/file-context.ts';
import { getp } from '#mesh/services.ts';
import { fieldOfSession } from '../prompt/keep-prompt.ts';
import { findModel, sessionFieldsOf } from '../prompt/models.ts';
import { useReturnText } from '../prompt/return-text.ts';
import { type FirstSubmission, toCollaborationMode } from '../prompt/submission.ts';
import { simulateFailure } from './developer-switches.ts';
import { tellFailure } from './report.ts';

export interface FirstPrompt {
  submission: FirstSubmission;
  /** Undefined until there is a session. */
  sessionId?: string;
}

/**
 * Makes a session for a prompt and opens it.
 *
 * @param isAtStart whether the user still waits for that, and hasn't opened another session meanwhile.
 */
export function useFirstPrompt(isAtStart: boolean) {
  const navigate = useNavigate();
  const returnText = useReturnText();
  const [firstPrompt, setFirstPrompt] = useState<FirstPrompt>();
  const forget = useCallback(() => setFirstPrompt(undefined), []);
  // A ref, because start goes on after awaits and its closure would still hold the value from the
  // render that called it.
  const isAwaited = useRef(isAtStart);
  useLayoutEffect(() => {
    isAwaited.current = isAtStart;
    // Also runs on unmount, so a session that arrives after the page is gone doesn't navigate.
    return () => {
      isAwaited.current = false;
    };
  }, [isAtStart]);

  /** Whether there is a session now. Without a folder it gets a new one. */
  async function start(submission: FirstSubmission, folder: string | undefined): Promise<boolean> {
    const agent = getp('cowork-agent');
    const { prompt, mode } = submission;
    const model = findModel(submission.modelId);
    // Set before the first await, so the prompt can be shown while there is no session id yet.
    setFirstPrompt({ submission });
    let sessionId: string;
    try {
      simulateFailure('createSession');
      const session = await agent.sessionCreate({
        ...(folder !== undefined && { rootDirectory: folder }),
        ...sessionFieldsOf(model),
      });
      sessionId = session.id;
    } catch (error) {
      forget();
      tellFailure('cowork_create_session_failed', error);
      return false;
    }
    // The user may have gone elsewhere during creation. Then nothing is opened, but the prompt is
    // still sent below, so the session does its work unwatched.
    if (isAwaited.current) {
      setFirstPrompt({ submission, sessionId });
      void navigate(`/cowork/${encodeURIComponent(sessionId)}`);
    } else forget();
    try {
      const how = toCollaborationMode(mode, model?.agentModel);
      await agent.sessionSendPrompt(sessionId, prompt, how);
    } catch (error) {
      forget();
      // Only the user's own words go back into the field, without the file context that was put
      // before them.
      returnText(fieldOfSession(sessionId), parseFileContextPrefix(prompt).userMessage);
      tellFailure('cowork_initial_prompt_failed', error);
    }
    // True even when sending failed: the session exists and its field has the text, so a caller
    // that put it back as well would double it.
    return true;
  }

  return { firstPrompt, start, forget };
}
