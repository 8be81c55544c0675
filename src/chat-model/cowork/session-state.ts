import type {
  AgentRequest,
  CommandApprovalParams,
  FileChangeApprovalParams,
  PermissionsApprovalParams,
  UserInputParams,
} from '#api/cowork-protocol/agent-requests.ts';
import type { CoworkMode } from '#api/cowork-protocol/client-requests.ts';
import type { AgentItem } from '#api/cowork-protocol/items.ts';
import type { PlanStep, TokenCounts } from '#api/cowork-protocol/notifications.ts';

/** All that there is to see of a cowork session. Each change makes a new record. */
export interface CoworkSessionState {
  /** How the agent was asked to work last. */
  collaborationMode: CoworkMode;
  currentTurn: { id: string } | null;
  turnProgress: CoworkTurnProgress;
  /** By id, in the order in which they appeared. */
  items: ReadonlyMap<string, CoworkItem>;
  currentPlan: CoworkPlan | null;
  /** The step that was under way when the item appeared, by the item's id. */
  planStepByItem: ReadonlyMap<string, PlanStepReference>;
  tokenUsage: CoworkTokenUsage | null;
  /**
   * The cloud can't be reached, and it's being tried again: what is here may be old. Pages say so for as
   * long as it lasts ("cowork_session_stream_error").
   */
  isConnectionLost: boolean;
}

/** What the agent does just now, or what it waits for. */
export type CoworkTurnProgress =
  | {
      status:
        | 'idle'
        | 'thinking'
        | 'reasoning'
        | 'processing'
        | 'generating_response'
        | 'generating_plan'
        | 'executing_command'
        | 'applying_file_changes';
    }
  | CoworkPendingRequest;

/** Stays until it is answered, on whichever device, or the turn ends. */
export type CoworkPendingRequest = { requestId: AgentRequest['id'] } & (
  | { status: 'command_approval_requested'; params: CommandApprovalParams }
  | { status: 'file_change_approval_requested'; params: FileChangeApprovalParams }
  | { status: 'permissions_approval_requested'; params: PermissionsApprovalParams }
  | { status: 'user_input_requested'; params: UserInputParams }
);

/** What the agent did and said, and what we add to it. */
export type CoworkItem =
  | AgentItem
  | ({ id: string } & (
      | { type: 'plan_update_explanation'; text: string }
      | { type: 'plan_completed'; planStartTurnId: string; steps: PlanStep[] }
      /** What one call of the model took. */
      | { type: 'coworkTokenUsage'; usage: TokenCounts; modelContextWindow: number | null }
      | { type: 'restrictedApiDeniedNotice' }
    ));

export interface CoworkPlan {
  explanation: string | null;
  steps: PlanStep[];
  /** The turn that began it names the plan. */
  startTurnId: string;
}

export interface PlanStepReference {
  planStartTurnId: string;
  /** From 0. */
  stepIndex: number;
}

export interface CoworkTokenUsage {
  /** The tokens that had been used before we looked. */
  baseline: TokenCounts;
  total: TokenCounts;
}
