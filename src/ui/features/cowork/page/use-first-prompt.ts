import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { parseFileContextPrefix } from '#chat-model/cowork/file-context.ts';
import { getp } from '#mesh/services.ts';
import { findModel, sessionFieldsOf } from '../prompt/models.ts';
import { fieldOfSession, useReturnText } from '../prompt/return-text.ts';
import { type PromptSubmission, toCollaborationMode } from '../prompt/submission.ts';
import { simulateFailure } from './developer-switches.ts';
import { tellFailure } from './report.ts';

export interface FirstPrompt {
  submission: PromptSubmission;
  /** Undefined until there is one. */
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
  const isAwaited = useRef(isAtStart);
  useLayoutEffect(() => {
    isAwaited.current = isAtStart;
    return () => {
      isAwaited.current = false;
    };
  }, [isAtStart]);

  /** Whether there is a session now. Without a folder it gets a new one. */
  async function start(submission: PromptSubmission, folder: string | undefined): Promise<boolean> {
    const agent = getp('cowork-agent');
    setFirstPrompt({ submission });
    let sessionId: string;
    try {
      simulateFailure('createSession');
      const session = await agent.sessionCreate({
        ...(folder !== undefined && { rootDirectory: folder }),
        ...sessionFieldsOf(findModel(submission.modelId)),
      });
      sessionId = session.id;
    } catch (error) {
      forget();
      tellFailure('cowork_create_session_failed', error);
      return false;
    }
    if (isAwaited.current) {
      setFirstPrompt({ submission, sessionId });
      void navigate(`/cowork/${encodeURIComponent(sessionId)}`);
    } else forget();
    try {
      await agent.sessionSendPrompt(sessionId, submission.prompt, toCollaborationMode(submission));
    } catch (error) {
      forget();
      returnText(fieldOfSession(sessionId), parseFileContextPrefix(submission.prompt).userMessage);
      tellFailure('cowork_initial_prompt_failed', error);
    }
    return true;
  }

  return { firstPrompt, start, forget };
}
