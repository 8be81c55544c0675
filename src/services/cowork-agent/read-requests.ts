/*
 * Translates between the agent's protocol and what the service's pages and callers use. One
 * function turns a request of the agent into a pending request with a status, the other reads the
 * mode out of loosely typed input. Both are pure.
 */
import type { AgentRequest } from '#api/cowork-protocol/agent-requests.ts';
import type { CoworkMode } from '#api/cowork-protocol/client-requests.ts';
import type { CoworkPendingRequest } from '#chat-model/cowork/session-state.ts';
import { isRecord } from '#mesh/is-record.ts';

/** What the agent waits for, as pages show it. */
export function toPendingRequest({ id, ...request }: AgentRequest): CoworkPendingRequest {
  switch (request.method) {
    case 'item/commandExecution/requestApproval':
      // The id moves to requestId, which is what an answer must name later. The params are passed
      // on as they are.
      return { status: 'command_approval_requested', requestId: id, params: request.params };
    case 'item/fileChange/requestApproval':
      return { status: 'file_change_approval_requested', requestId: id, params: request.params };
    case 'item/permissions/requestApproval':
      return { status: 'permissions_approval_requested', requestId: id, params: request.params };
    case 'item/tool/requestUserInput':
      return { status: 'user_input_requested', requestId: id, params: request.params };
  }
}

/** How a prompt wants the agent to work. */
export function modeOf({ collaborationMode: wish }: Record<string, unknown>): CoworkMode {
  // Anything but a clear "default" means "plan": a missing wish, one that is no record, or an
  // unknown mode.
  return isRecord(wish) && wish.mode === 'default' ? 'default' : 'plan';
}
