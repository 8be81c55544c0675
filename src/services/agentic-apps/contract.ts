import type { Observable } from 'rxjs';
import type {
  ConversationMessage,
  ConversationMetadata,
  ProgressUpdate,
} from '#chat-model/conversation.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import type { AnswerMessage } from '#services/hvk-api/contract.ts';

/**
 * Agents that users build by talking to the assistant; in the cloud's words "agentic apps". Turns of
 * building and runs go on in the cloud when nobody listens any more. Whoever comes back finds a turn of
 * building in the agent's history, and a run in its conversation.
 */
export interface AgenticAppsService {
  /** The user's own agents, then those that others share with them, then the company's. */
  listApps(): Promise<AgenticApp[]>;
  getApp(appId: string): Promise<AgenticApp>;
  createApp(looks?: Partial<AgentLooks>): Promise<AgenticApp>;
  /** Changes only the given fields; an empty text counts as given. */
  updateApp(appId: string, changes: Partial<AgentLooks>): Promise<AgenticApp>;
  /** Deletes an agent and its schedules; past runs stay. */
  deleteApp(appId: string): Promise<void>;
  /** Without anything to change it calls nobody, and `attachments` is absent. */
  updateAppAttachment(appId: string, changes: AttachmentChanges): Promise<AttachmentResult>;

  /** The newest one first. */
  listAppVersions(appId: string): Promise<AgenticAppVersion[]>;
  /** @param debug brings the instructions along. */
  getAppVersion(versionId: string, debug?: boolean): Promise<AgenticAppVersion>;
  /** Others run the published version; the builder goes on with the latest one. */
  publishAppVersion(versionId: string): Promise<AgenticApp>;
  /** The chat in which the agent was built. */
  getBuildAppConversationHistory(appId: string): Promise<BuildHistory>;

  /** Failures have been shown in the chat when the stream fails. */
  buildAppStream(turn: BuildChatTurn): Observable<BuildSnapshot>;
  /** What the cloud says of one turn, a list for each of its messages. */
  buildApp(turn: BuildTurn): Observable<AgenticAppEvent[]>;
  /** Each snapshot replaces the one before it. */
  runApp(run: RunRequest): Observable<RunSnapshot>;

  /** The user's own runs, the newest first. Previews in the builder are none. */
  listAppRuns(appId: string, cursor?: string): Promise<RunPage>;
  /** The user's runs of all agents, the newest first. */
  listRuns(cursor?: string): Promise<RunPage>;
  getAppRun(runId: string): Promise<AgenticAppRun>;
  /** The chats that hold the user's runs of an agent. */
  listAgenticAppRunConversations(appId: string): Promise<ConversationMetadata[]>;
  deleteAppRun(runId: string): Promise<void>;

  /** People with whom the agent is shared, without its owner. */
  listAppShareMembers(appId: string): Promise<AppShareMember[]>;
  shareApp(appId: string, changes: SharingChanges): Promise<AgenticApp>;
}

export interface AgentLooks {
  title: string;
  summary: string;
  /** One emoji. */
  icon: string;
  /** Number of the colour in the palette of agents. */
  colorIndex: number;
}

export interface AgenticApp {
  appId: string;
  /** The chat in which it is built. Lists don't tell. */
  conversationId?: string;
  /** The evaluation project that feedback on its answers goes to. Lists don't tell. */
  braintrustProjectName?: string;
  title: string;
  summary: string;
  icon?: string;
  createdBy?: AgentCreator;
  /** Milliseconds since the epoch, as the next one. */
  createdAtMs: number;
  updatedAtMs: number;
  latestVersionId?: string;
  /** Absent while it is a draft. */
  publishedVersionId?: string;
  colorIndex: number;
  /** The documents that it knows. */
  attachments: AgentAttachment[];
  sharing: AgentSharing;
  /** What the user may do with it. */
  ownPermission: AgentPermission;
  /** The list that it came in. */
  listScope?: AgentListScope;
}

export type AgentListScope = 'own' | 'shared' | 'company';

export interface AgentCreator {
  displayName: string;
  email?: string;
  profilePhotoUrl?: string;
}

export interface AgentSharing {
  /** "team" is everybody at the company. */
  accessLevel: 'team' | 'invited';
  /** What the access level grants. */
  permission: 'use' | 'edit';
}

export type AgentPermission = 'owner' | 'use' | 'edit';

export interface AgentAttachment {
  attachmentId: string;
  document: SourceDocument;
  role: AttachmentRole;
}

/** What a document is to its agent. */
export type AttachmentRole = 'knowledge';

export interface NewAttachment {
  document: SourceDocument;
  role: AttachmentRole;
}

export interface AttachmentChanges {
  attachmentsToAdd?: NewAttachment[];
  /** Ids of the attachments. */
  attachmentsToRemove?: string[];
  attachmentsToUpdate?: { attachmentId: string; role: AttachmentRole }[];
}

export interface AttachmentResult {
  added: AgentAttachment[];
  removedAttachmentIds: string[];
  updated: AgentAttachment[];
  /** Documents that the agent can't read. */
  erroredDocuments: SourceDocument[];
  /** All attachments that it has now. */
  attachments?: AgentAttachment[];
}

export interface AgenticAppVersion {
  versionId: string;
  appId: string;
  /** Number of the version among those of its agent, from 1. */
  versionNumber: number;
  /** Milliseconds since the epoch. */
  createdAtMs: number;
  /** The instructions. Only when they were asked for. */
  enrichedPrompt?: string;
}

export interface BuildHistory {
  conversationId: string;
  messages: ConversationMessage[];
  /** A turn is still under way in the cloud: ask again to see it grow. */
  isBuilding: boolean;
  braintrustProjectName?: string;
}

export interface BuildTurn extends AttachmentChanges {
  appId: string;
  input: string;
  /** The version that the turn starts from; the latest one when absent. */
  baseVersionId?: string;
  /** The type URIs of the cards that the page can show. */
  flairCapabilities?: string[];
  cardActions?: { dimension: string; selectedValue: string; question?: string }[];
  inputType?: BuildInputType;
}

export type BuildInputType =
  | 'BUILD_APP_INPUT_TYPE_UNSPECIFIED'
  | 'BUILD_APP_INPUT_TYPE_CARD_INTERACTION'
  | 'BUILD_APP_INPUT_TYPE_FREE_TEXT'
  | 'BUILD_APP_INPUT_TYPE_SAVE'
  | 'BUILD_APP_INPUT_TYPE_START_OVER'
  /** The input is the whole new text of the instructions. */
  | 'EDIT_INSTRUCTIONS';

export interface BuildChatTurn extends BuildTurn {
  /** The chat so far. */
  priorMessages?: ConversationMessage[];
  /** What the chat shows as the user's words, when that isn't the input. Empty for nothing. */
  displayInput?: string;
}

export type AgenticAppEvent =
  | { type: 'attachments_updated'; totalCount: number }
  /** The next piece of the reply. */
  | { type: 'conversation_response'; text: string }
  | {
      type: 'progress_update';
      step: number;
      message: string;
      description: string;
      terminal: boolean;
      /** Milliseconds since the epoch. */
      timestamp?: number;
    }
  | ({ type: 'version_ready' } & ReadyVersion)
  | { type: 'error'; message: string; retryable: boolean }
  | { type: 'turn_completed'; appId: string; requestId: string; spanId: string }
  | { type: 'classifier_stage_result'; inferredConfig?: InferredConfig }
  | { type: 'refinement_hints'; hints: RefinementHint[] };

export interface ReadyVersion {
  appId: string;
  versionId: string;
  versionNumber: number;
}

/** What the agent is called, from what the user has asked for. */
export interface InferredConfig {
  name: string;
  description: string;
  emoji: string;
  saveAsWidget: boolean;
}

/** A question that makes the request more precise. */
export interface RefinementHint {
  dimension: string;
  displayType: string;
  optionsType: string;
  priority: number;
  rerunType: string;
  message: string;
  options: { label: string; value: string; selected: boolean }[];
}

/** The chat of the builder as it is to be drawn, and what has come of the turn. */
export interface BuildSnapshot {
  isStreaming: boolean;
  appId: string;
  latestVersion?: ReadyVersion;
  /** The versions that this turn has saved. */
  versions: ReadyVersion[];
  inferredConfig?: InferredConfig;
  messages: ConversationMessage[];
  refinementHints: RefinementHint[];
  /** Grows each time that the agent's documents have changed. */
  attachmentsUpdatedSeq: number;
}

export interface RunRequest {
  appId: string;
  input: string;
  /** "on_demand" when absent. */
  runType?: RunType;
  /** The published version when absent. */
  versionId?: string;
  /** The run that goes on; a new one when absent. */
  runId?: string;
  executionAdapter?: ExecutionAdapter;
  attachments?: SourceDocument[];
}

/** Previews are tries in the builder, which no list of runs shows. */
export type RunType = 'on_demand' | 'preview' | 'recurring';

/** What carries a run out. */
export type ExecutionAdapter = 'conversations' | 'cowork';

export interface RunSnapshot {
  runId: string;
  /** Of the running turn only, the question first. `messageFromProto` reads them. */
  messages: AnswerMessage[];
  /** The cloud's id of the chat that holds the run. */
  conversationId: string;
  progressUpdates: ProgressUpdate[];
  /** This and the next two are what feedback on the answer names. */
  requestId: string;
  spanId: string;
  braintrustProjectName?: string;
}

export interface AgenticAppRun {
  appId: string;
  runId: string;
  versionId?: string;
  /** The schedule that started it. */
  scheduleId?: string;
  /** Milliseconds since the epoch. */
  startedAtMs: number;
  /** How the last answer begins, in markdown. */
  conversationPreview?: string;
  /** The cloud's id of its chat, which `getConversationByServerId` opens. */
  conversationId?: string;
  /** While it is "running", its chat still grows. */
  status: 'running' | 'completed' | 'failed';
}

export interface RunPage {
  runs: AgenticAppRun[];
  /** Absent after the last page. */
  cursor?: string;
}

export interface AppShareMember {
  email: string;
  displayName: string;
  userId?: number;
  profilePhotoUrl?: string;
  permission: AgentPermission;
  isSameTeamAsOwner: boolean;
}

export interface SharingChanges {
  accessLevel: AgentSharing['accessLevel'];
  /** What the access level grants; stays as it is when absent. */
  permission?: AgentSharing['permission'];
  membersToAdd?: { memberKey: AgentMember; permission: AgentSharing['permission'] }[];
  /** E-mail addresses of those who lose it. */
  membersToRemove?: string[];
  /** Writes to members who are new. */
  sendNotifications?: boolean;
  message?: string;
}

/** By either of the ids that an account has. */
export type AgentMember = { userId: number } | { hvkAccountId: string };

declare module '#mesh/services.ts' {
  interface Services {
    'agentic-apps': AgenticAppsService;
  }
}
