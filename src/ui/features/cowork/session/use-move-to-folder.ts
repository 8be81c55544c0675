/*
 * Makes a session in the chosen folder, carries the unsent text over, goes there, and then removes
 * the session left behind. Nothing of the old session is touched before the new one exists, so a
 * failed creation leaves the user where they were, text included.
 */
import { getDefaultStore } from 'jotai';
import { useNavigate } from 'react-router';
import { getp } from '#mesh/services.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { simulateFailure } from '../page/developer-switches.ts';
import { noteFailure, tellFailure } from '../page/report.ts';
import { fieldOfSession } from '../prompt/keep-prompt.ts';
import { useReturnText } from '../prompt/return-text.ts';

/**
 * A session keeps its folder. One in which nothing was said gives way to another in the folder that the user
 * wants, with what they have written.
 */
export function useMoveToFolder({ id, agentModel, agentRuntime }: CoworkSession) {
  const navigate = useNavigate();
  const returnText = useReturnText();
  const isShown = useIsShown();
  return async (rootDirectory: string): Promise<void> => {
    const agent = getp('cowork-agent');
    try {
      simulateFailure('createSession');
      const created = await agent.sessionCreate({
        rootDirectory,
        ...(agentModel && { agentModel }),
        ...(agentRuntime && { agentRuntime }),
      });
      // The user may have gone elsewhere in the meantime. Then they aren't pulled away, and the
      // old session keeps its text.
      if (!isShown.current) return;
      const store = getDefaultStore();
      const textAtom = unsentTextAtom(fieldOfSession(id));
      returnText(fieldOfSession(created.id), store.get(textAtom));
      store.set(textAtom, '');
      // Replaces the history entry, or going back would lead to the session that is removed below.
      void navigate(`/cowork/${encodeURIComponent(created.id)}`, { replace: true });
    } catch (error) {
      tellFailure('cowork_create_session_failed', error);
      return;
    }
    // Nobody waits for this: the user is in the new session already, so a failure is only noted.
    agent.sessionRemove(id).catch((error: unknown) => {
      noteFailure('Failed to remove an empty session', error);
    });
  };
}
