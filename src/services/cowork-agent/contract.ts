import type { Observable } from 'rxjs';
import type { AgentRequestResult } from '#api/cowork-protocol/agent-requests.ts';
import type { ClientRequests, CollaborationMode } from '#api/cowork-protocol/client-requests.ts';
import type { RequestId } from '#api/cowork-protocol/messages.ts';
import type { FolderEvent, RestrictedApi } from '#api/records/cowork.ts';
import type { Tagged } from '#api/records/tagged.ts';
import type { CoworkAgentStatus } from '#chat-model/cowork/agent-status.ts';
import type { CoworkSessionState } from '#chat-model/cowork/session-state.ts';
import type { CoworkStateChange } from '#chat-model/cowork/state-change.ts';
import type { CoworkTurnState } from '#chat-model/cowork/turn-state.ts';

/**
 * Cowork sessions: an agent of the cloud that works in one of the user's cloud folders. Runs in the main
 * process, so that a session goes on whatever the windows do.
 *
 * To show a session, call `sessionEnsure`, then follow `sessionObserveState`. Calls fail for sessions that
 * nobody knows, and those marked "open" also before `sessionEnsure` or `sessionCreate` have resolved. An
 * open session that nobody follows is closed after some minutes, unless its agent has something to do.
 * Paths count from the root of the user's cloud.
 */
export interface CoworkAgentService {
  /** Without a folder, the session gets a new one. The empty path is the root. */
  sessionCreate(options?: NewCoworkSession): Promise<CoworkSession>;
  /** Opens a listed session, with all that has happened in it. Windows share the open session. */
  sessionEnsure(sessionId: string): Promise<string>;
  /** Lets the cloud prepare the agent ahead of a prompt. Never fails. */
  sessionPreWarm(sessionId: string): void;
  sessionGetAll(): Promise<CoworkSession[]>;
  /** The list as it was last read, then each change. Empty until somebody reads it. */
  sessionObserve(): Observable<CoworkSession[]>;
  /** Shows the session's folder in the user's browser. */
  sessionOpenFolder(sessionId: string): Promise<void>;
  /** Hides it at once, and deletes it in the cloud. It comes back when the cloud refuses. */
  sessionRemove(sessionId: string): Promise<void>;
  /** Open. Resolves when the agent has taken the prompt; its work shows in the state. */
  sessionSendPrompt(sessionId: string, prompt: string, mode: CollaborationMode): Promise<void>;

  sessionClose(sessionId: string): Promise<void>;
  /** Open. Stops what the agent does; without a turn, nothing happens. */
  sessionInterruptTurn(sessionId: string): Promise<void>;
  /** Open. Fails when the answer didn't arrive; the request stays, and can be answered again. */
  sessionRespondToServerRequest(
    sessionId: string,
    requestId: RequestId,
    result: AgentRequestResult,
  ): Promise<void>;
  /**
   * Open. What there is first, then what changes, at most once a frame: `applyCoworkChange` makes the state
   * of it. Ends when the session is closed.
   */
  sessionObserveState(sessionId: string): Observable<CoworkStateChange<CoworkSessionState>>;
  /** Open. What the agent knows how to do in the folder. */
  sessionListSkills(
    sessionId: string,
    forceReload: boolean,
  ): Promise<ClientRequests['skills/list']['result']>;
  /** The session has to be open. */
  sessionFuzzyFileSearch(
    sessionId: string,
    query: string,
  ): Promise<ClientRequests['fuzzyFileSearch']['result']>;
  /** One turn of any session, in the same form. Fails when the cloud does. */
  sessionObserveTurnState(turn: ObservedTurn): Observable<CoworkStateChange<CoworkTurnState>>;

  /** The folders in a folder, page by page. */
  folderList(path: string, cursor?: string): Promise<CoworkFolderPage>;
  /** Fails when there is something of that name. */
  folderCreate(path: string): Promise<CoworkFolder>;
  getHomePath(): Promise<string>;
  folderGetSharingStatus(path: string): Promise<{ mayHaveSharedContent: boolean }>;

  /** Fails for folders and deleted files. */
  fileGetMetadata(path: string): Promise<CoworkFileMetadata>;
  /** What is at the paths. Never fails because of single ones. */
  fileGetMetadataBatch(paths: string[]): Promise<Map<string, CoworkMetadataEntry>>;
  /** Newest first. 10 unless told. */
  fileListRevisions(path: string, limit?: number): Promise<FileRevision[]>;
  /** The file as it is, or as it was at a revision. */
  fileReadText(path: string, revision?: string): Promise<string>;
  fileReadWithMetadata(path: string): Promise<CoworkFileText>;
  /** With the revision that was read, it fails when somebody has changed the file since. */
  fileWriteText(path: string, text: string, revision?: string): Promise<CoworkFileMetadata>;

  /** What the session may not call, or only for now. Providers are "havlund", "vesk_mcp", "trovask"… */
  getRestrictedApis(sessionId: string, provider: string): Promise<RestrictedApi[]>;
  /** Replaces what the provider's list says of these routes. */
  updateRestrictedApis(
    sessionId: string,
    provider: ApiProvider,
    apis: RestrictedApi[],
  ): Promise<void>;
  updateRestrictedApisForProviders(
    sessionId: string,
    providers: { provider: ApiProvider; apis: RestrictedApi[] }[],
  ): Promise<void>;

  /** What happened in a folder, newest first. */
  activityFetch(
    path: string,
    direction: 'past',
    cursor?: string,
    /** Microseconds since the epoch. */
    timestamp?: number,
  ): Promise<CoworkActivityPage>;

  /** When the turns ended that were finished, oldest first, in microseconds since the epoch. */
  versionHistoryGetTimestamps(sessionId: string): Promise<number[]>;
  /**
   * What the session changed in its folder after the earlier time and up to the later one. Fails with a
   * `MaxPagesReachedError` when that is too much.
   */
  versionHistoryListChanges(
    sessionId: string,
    timestampUs: number,
    previousTimestampUs: number,
  ): Promise<CoworkFolderChange[]>;
  /** Resolves when the cloud has taken the wish. How far the restore is, the session's items say. */
  versionHistoryRestore(sessionId: string, timestampUs: number): Promise<void>;
}

export interface NewCoworkSession {
  /** Empty, or with "/" first. */
  rootDirectory?: string;
  agentRuntime?: Tagged;
  agentModel?: string;
}

export interface CoworkSession {
  id: string;
  title: string;
  rootDirectory: string;
  /** The folder was made for the session. */
  isTemporaryRoot: boolean;
  /** Seconds since the epoch. */
  createdAt: number;
  lastUpdatedAt: number;
  /** Open in this application. */
  isActive: boolean;
  /** "offline" unless it is open. */
  status: CoworkAgentStatus;
  agentRuntime?: Tagged;
  agentModel?: string;
}

export interface ObservedTurn {
  sessionId: string;
  turnId: string;
  /** The turn began after it. Without it, the session is read from its beginning. */
  fromRevision?: string;
}

export interface CoworkFolder {
  name: string;
  path: string;
  hasChildren: boolean;
  isShared?: boolean;
}

export interface CoworkFolderPage {
  folders: CoworkFolder[];
  /** Present when there are more. */
  cursor?: string;
  hasMore: boolean;
}

export interface CoworkFileMetadata {
  id: string;
  name: string;
  /** The path as it was asked for. The cloud may write it otherwise. */
  filePath: string;
  pathDisplay: string;
  /** Bytes. */
  size: number;
  /** A date text. */
  serverModified: string;
  rev: string;
}

export type CoworkMetadataEntry =
  | { tag: 'file'; metadata: CoworkFileMetadata }
  | { tag: 'folder'; metadata: { name: string; pathDisplay: string } }
  | { tag: 'deleted' | 'not_found' };

export interface CoworkFileText {
  /** The file's text, with its byte order mark if it has one. */
  text: string;
  metadata: CoworkFileMetadata;
  /** Otherwise it was guessed how the text is written, and it must not be written back. */
  isUtf8: boolean;
}

export interface FileRevision {
  rev: string;
  size: number;
  serverModified: string;
  clientModified: string;
  modifierDisplayName?: string;
}

/** Tagged unions go to the cloud as they are. */
export type ApiProvider = string | Tagged;

export interface CoworkActivity {
  name: string;
  containingPath: string;
  isDir: boolean;
  /** Such as "edit", "rename" or "unknown". */
  opType: string;
  /** Microseconds since the epoch. */
  timestampUs: number;
  /** Present when an agent did it. */
  codingAgentSessionId?: string;
  actorDisplayName: string;
  actorPhotoUrl: string;
  isCurrentUser: boolean;
  metadata: NonNullable<FolderEvent['object_metadata']>;
}

export interface CoworkActivityPage {
  activities: CoworkActivity[];
  /** Empty when there is none. */
  cursor: string;
  hasMore: boolean;
}

export interface CoworkFolderChange {
  path: string;
  /** Where it was before. Empty when it wasn't there; absent where the cloud doesn't tell. */
  previousPath?: string;
  isFolder: boolean;
  /** "add", "delete", "edit", "move", "restore", or what a newer cloud calls it. */
  changeType?: string;
}

declare module '#mesh/services.ts' {
  interface Services {
    'cowork-agent': CoworkAgentService;
  }
}
