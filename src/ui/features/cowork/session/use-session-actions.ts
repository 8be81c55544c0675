import { useMemo } from 'react';
import type { AgentRequestResult } from '#api/cowork-protocol/agent-requests.ts';
import type { RequestId } from '#api/cowork-protocol/messages.ts';
import { getp } from '#mesh/services.ts';
import { simulateFailure } from '../page/developer-switches.ts';
import { noteFailure, tellFailure } from '../page/report.ts';

/** What the user can tell an agent at work. */
export function useSessionActions(sessionId: string) {
  return useMemo(() => {
    const agent = getp('cowork-agent');
    let isWarm = false;
    return {
      /** Whether the answer has arrived. Otherwise the user hears of it, and can answer again. */
      async respond(requestId: RequestId, result: AgentRequestResult): Promise<boolean> {
        try {
          simulateFailure('approvalResponse');
          await agent.sessionRespondToServerRequest(sessionId, requestId, result);
          return true;
        } catch (error) {
          tellFailure('cowork_approval_response_failed', error);
          return false;
        }
      },

      stop() {
        agent
          .sessionInterruptTurn(sessionId)
          .catch((error: unknown) => noteFailure('Error interrupting turn', error));
      },

      /** Lets the agent get ready, once, as the user has begun to write. */
      preWarm() {
        if (isWarm) return;
        isWarm = true;
        void agent.sessionPreWarm(sessionId);
      },
    };
  }, [sessionId]);
}
