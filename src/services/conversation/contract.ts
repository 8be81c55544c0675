import type { Observable } from 'rxjs';
import type { ChatSource } from '#chat-model/chat-source.ts';
import type { AnswerComparison, Answerer } from '#chat-model/compare-pane.ts';
import type {
  ClientContext,
  Conversation,
  ConversationMessage,
  ConversationMetadata,
  DraftBasis,
  ProgressUpdate,
  ShareSettings,
  TurnResponse,
} from '#chat-model/conversation.ts';
import type { ConversationChange } from '#chat-model/conversation-change.ts';
import type { ManualMessage, PostMessageRequest } from '#chat-model/post-message.ts';
import type { ConversationSnapshot, ConversationStreamError } from '#services/hvk-api/contract.ts';
import type { WorkflowAgent, WorkflowValues } from './workflow-agent.ts';

export type * from './workflow-agent.ts';

/** A conversation with its id on this machine. */
export type IdentifiedConversation = Conversation & { id: string };

/**
 * All chats. Ids are those on this machine unless an argument is called `serverConversationId`, which
 * is the cloud's and exists from the first answer on.
 *
 * Follow a conversation with `get('conversation').observeConversation(id)`, then post to it: the
 * question, the growing answer and its end arrive there. A turn goes on when its caller goes away.
 */
export interface ConversationService {
  /** Resolves when the turn has ended. Never fails: a failure becomes a message with status "error". */
  postUserMessage(request: PostMessageRequest): Promise<void>;
  /** Posts the results of tools like a question; `messageType` is "toolResponses". */
  postToolResponses(request: PostMessageRequest): Promise<void>;
  /** The current state first, then each change. Ends when the conversation is deleted. */
  observeConversation(id: string): Observable<Conversation>;
  /**
   * The same as changes, for `applyConversationChange`: the first one holds all. Pages that show a chat
   * follow it like this, as whole conversations take too long to travel with each word of an answer.
   */
  followConversation(id: string): Observable<ConversationChange>;
  /**
   * For an answer that somebody else brings by `replaceAllMessages`, such as the run of an agent: it counts
   * as a turn as long as this is listened to, and no older copy of the cloud takes its place. What is
   * unfinished when its bringer leaves is taken from the cloud, or ends like an interrupted answer. Completes
   * when the user stops the answer.
   */
  bringAnswer(id: string): Observable<never>;
  /** True when an answer was running. What it had said stays. Ends both answers that are compared. */
  cancelConversationRequest(id: string): boolean;

  /**
   * Asks a second assistant the same. Both answers can be read until the user has chosen one, says
   * something else or deletes the conversation; without a choice the first one stays.
   */
  postComparedMessage(request: PostMessageRequest, second: Answerer): Promise<void>;
  /** Null while there are no two answers to choose from. */
  observeComparison(id: string): Observable<AnswerComparison | null>;
  /** Asks again for one of the two answers, by the id of its conversation. */
  retryComparedAnswer(id: string, answerId: string): Promise<void>;
  /** Fails when the cloud can't keep the answer; the user may choose again then. */
  chooseComparedAnswer(id: string, answerId: string): Promise<void>;

  createNewConversation(): Promise<IdentifiedConversation>;
  getConversation(id: string): Promise<Conversation>;
  getConversationByServerId(serverConversationId: string): Promise<IdentifiedConversation>;
  /** The copy is empty in the answer; its messages follow. */
  cloneConversation(id: string): Promise<IdentifiedConversation>;
  refreshConversation(id: string): void;
  /** For users who come back to it, perhaps from another device. Does nothing right after a change. */
  catchUpConversation(id: string): void;
  /**
   * By the id on this machine or the cloud's. Fails when the cloud keeps them: the history has them
   * again, though this machine has no copy any more. Conversations with `skipPersistence` exist until then.
   */
  deleteConversations(ids: string[]): Promise<void>;
  conversationsDeletingObservable(): Observable<DeletedConversations>;
  /** Tells that a deletion has ended, also when it failed. */
  conversationsDeletedObservable(): Observable<DeletedConversations>;

  /**
   * Keeps on the disk what the user has written in a conversation and not sent; empty when nothing is left.
   *
   * @param isInNewChat it has to be found again by whoever begins a chat, as no list leads there.
   */
  keepUnsentPrompt(id: string, text: string, isInNewChat: boolean): Promise<void>;
  getUnsentPrompt(id: string): Promise<string>;
  /** A new chat that was left with a text when the application ended. Each is given once. */
  takeUnsentChat(): Promise<string | undefined>;

  /** Adds messages without asking the assistant. The first one names the conversation. */
  appendManualMessages(
    messages: ManualMessage[],
    shouldReplaceLast?: boolean,
    response?: TurnResponse,
  ): Promise<void>;
  appendFullMessages(
    id: string,
    messages: ConversationMessage[],
    response?: TurnResponse,
  ): Promise<void>;
  replaceAllMessages(
    id: string,
    messages: ConversationMessage[],
    response?: TurnResponse,
  ): Promise<void>;
  replaceConversationMessages(
    id: string,
    messages: ConversationMessage[],
    progressUpdates?: ProgressUpdate[],
    serverConversationId?: string,
    clientContext?: ClientContext,
  ): void;
  /** The next turn goes on in the same conversation of the cloud, without its history. */
  clearConversation(id: string): void;
  /** @param basis what the user has changed, where another window may have written on since. */
  updateConversationDraft(id: string, markdown: string, basis?: DraftBasis): Promise<Conversation>;
  /** Before the user signs out. Tells how many drafts the cloud hasn't taken; they end with the sign-in. */
  sendUnsent(): Promise<number>;
  /** Steps and time that the page has shown for the running answer; the answer keeps them. */
  updateAssistantMessageProgress(
    id: string,
    progressUpdates: ProgressUpdate[],
    thoughtDurationMs: number,
  ): void;
  updateConversationShareSettings(id: string, settings: ShareSettings): Promise<Conversation>;

  /** The history, pinned ones first. */
  getConversationList(): Promise<ConversationMetadata[]>;
  refreshConversationList(): Promise<ConversationMetadata[]>;
  /**
   * Looks for chats that were begun, renamed or deleted on other devices, or that have gone on there. For users who
   * come back to a list of chats or look at it for long. Never fails, and does nothing right after the last look.
   */
  followOtherDevices(): Promise<void>;
  /**
   * With chats that have begun while the cloud was away: until it has them, their id on this machine stands in
   * place of its own, also for opening and deleting them.
   */
  observeConversationList(): Observable<ConversationMetadata[]>;
  /** Chats that have begun on this machine and that the cloud hasn't heard of, the last one first. */
  getUnheardConversations(): Promise<IdentifiedConversation[]>;
  getConversationMetadata(serverConversationId: string): Promise<ConversationMetadata | undefined>;
  pinConversation(serverConversationId: string, isPinned: boolean): Promise<ConversationMetadata>;
  /** Fails when the cloud refuses; the old title is back then. */
  updateConversationMetadata(
    serverConversationId: string,
    metadata: Partial<ConversationMetadata>,
  ): Promise<ConversationMetadata>;

  /** A log of answers for developers, kept on this machine. */
  setConversationLoggingEnabled(isEnabled: boolean): Promise<void>;
  getConversationLoggingEnabled(): Promise<boolean>;
  getConversationLoggingRows(): Promise<CompletionRecord[]>;
  clearConversationLoggingRows(): Promise<void>;
  /** What the assistant sent, for the diagnostics viewer. In memory only. */
  setDiagnosticsEnabled(isEnabled: boolean): Promise<void>;
  addDiagnosticsLog(entry: DiagnosticsEntry): void;
  clearDiagnosticsLogs(): void;
  observeDiagnosticsLogs(): Observable<DiagnosticsState>;
  getDiagnosticsLogs(): DiagnosticsState;

  /** The choices of the composer. None of these fails. The model "" is "Best". */
  saveSelectedModel(modelId: string): Promise<void>;
  loadSelectedModel(): Promise<string | null>;
  clearSelectedModel(): Promise<void>;
  saveSelectedAgent(agentId: string | null | undefined): Promise<void>;
  loadSelectedAgent(): Promise<string | null>;
  clearSelectedAgent(): Promise<void>;
  saveIsWebSearchEnabled(isEnabled: boolean): Promise<void>;
  loadIsWebSearchEnabled(): Promise<boolean>;

  /** An empty record when there is none: look for its `id`. */
  getWorkflowAgent(id: string): Promise<Partial<WorkflowAgent>>;
  /** Keeps it here; `saveWorkflowAgent` sends it to the cloud. */
  setWorkflowAgent(
    id: string,
    values: WorkflowValues,
    sourceContents?: unknown[],
  ): Promise<WorkflowAgent>;
  getWorkflowAgents(): Promise<WorkflowAgent[]>;
  saveWorkflowAgent(agent: WorkflowAgent): Promise<WorkflowAgent>;
  deleteWorkflowAgent(agent: WorkflowAgent): Promise<void>;
  removeWorkflowAgentLocal(id: string): Promise<void>;
  /** Built-in ones first, then the user's, then the team's. */
  loadApiWorkflowAgents(): Promise<WorkflowAgent[]>;
  getChatSourcesByIds(uuids: string[]): Promise<ChatSource[]>;
}

export interface DeletedConversations {
  /** Ids as the caller named them: those on this machine or the cloud's. */
  conversationIds: string[];
  /** Ids of those that this machine had a copy of. Known when they are deleted. */
  localIds?: string[];
}

/** A finished answer in the log for developers: what was asked and answered, as plain data. */
export interface CompletionRecord {
  /** The arguments of the question by name. */
  params: Record<string, unknown>;
  result: Omit<ConversationSnapshot, 'unprocessedResponse'>;
  request: unknown;
  /** The request in the JSON of its schema. */
  rawRequest: unknown;
  response: unknown;
}

export type DiagnosticsEntry = ConversationSnapshot | ConversationStreamError;

export interface DiagnosticsState {
  enabled: boolean;
  logs: DiagnosticsEntry[];
}

declare module '#mesh/services.ts' {
  interface Services {
    conversation: ConversationService;
  }
}
