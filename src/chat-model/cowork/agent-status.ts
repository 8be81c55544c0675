import type { CoworkItem, CoworkSessionState, CoworkTurnProgress } from './session-state.ts';

/** The state of an agent in one word, for lists and headers. */
export type CoworkAgentStatus =
  | 'idle'
  | 'initializing'
  | 'thinking'
  | 'working'
  | 'needsInput'
  | 'error'
  /** The session isn't open in this application. */
  | 'offline';

export function agentStatusOf({
  turnProgress,
  items,
}: Pick<CoworkSessionState, 'turnProgress' | 'items'>): CoworkAgentStatus {
  return agentStatusForTurnProgress(turnProgress, findPendingPlan(items.values()) !== undefined);
}

/** @param needsInput whether a plan waits for the user's consent. */
export function agentStatusForTurnProgress(
  progress: CoworkTurnProgress | undefined,
  needsInput = false,
): CoworkAgentStatus {
  const status = progress?.status;
  switch (status) {
    case undefined:
      return 'offline';
    case 'idle':
      return needsInput ? 'needsInput' : 'idle';
    case 'thinking':
    case 'reasoning':
      return 'thinking';
    case 'processing':
    case 'generating_response':
    case 'generating_plan':
    case 'executing_command':
    case 'applying_file_changes':
      return 'working';
    case 'command_approval_requested':
    case 'file_change_approval_requested':
    case 'permissions_approval_requested':
    case 'user_input_requested':
      return 'needsInput';
    default:
      throw new Error(`Unsupported turn progress: ${status satisfies never}`);
  }
}

/** The last plan that the agent proposed, unless the user has said something since. */
export function findPendingPlan(
  items: Iterable<CoworkItem>,
): Extract<CoworkItem, { type: 'plan' }> | undefined {
  let pending: Extract<CoworkItem, { type: 'plan' }> | undefined;
  for (const item of items) {
    if (item.type === 'plan') pending = item;
    else if (item.type === 'userMessage') pending = undefined;
  }
  return pending;
}
