import type { Observable } from 'rxjs';
import type {
  AssistAction,
  AssistCustomTemplate,
  ComposeSession,
  ComposeVoice,
} from '#services/assist-data/records.ts';

export type {
  AssistAction,
  AssistCustomTemplate,
  ComposeSession,
  ComposeVoice,
} from '#services/assist-data/records.ts';

/** A template or a tone for drafts, as far as lists show it. */
export type DraftPreset = Pick<AssistCustomTemplate, 'id' | 'name' | 'description'>;

/**
 * What the writing assistant keeps between runs: sessions, the user's tones and templates, and actions for
 * pages. Each has a copy on this machine and one in the cloud, which methods with "Api" in their name
 * reach. Those give back what they have saved, with its key in the cloud, and fail when the cloud does.
 */
export interface ComposeService {
  loadComposeSessions(): Promise<ComposeSession[]>;
  loadComposeApiSessions(): Promise<ComposeSession[]>;
  /** Replaces the whole list. */
  saveComposeSessions(sessions: ComposeSession[]): Promise<void>;
  saveComposeApiSession(session: ComposeSession): Promise<ComposeSession>;
  /** Does nothing for one that the cloud never had; so do the others. */
  deleteComposeApiSession(session: ComposeSession): Promise<void>;
  /** Saves in the cloud what is newer here, and gives what is newer there or has a new key. */
  syncComposeSessions(local: ComposeSession[], fetched: ComposeSession[]): Promise<SessionSync>;

  /** What answers have made of a draft. Only this machine has it. */
  loadDraftVersions(draftId: string): Promise<KeptDraftVersions>;
  /** Replaces them all. */
  saveDraftVersions(draftId: string, kept: KeptDraftVersions): Promise<void>;

  /** Tones. The list on this machine only holds what older versions left. */
  loadComposeVoices(): Promise<ComposeVoice[]>;
  /** The team's first. */
  loadComposeApiVoices(): Promise<ComposeVoice[]>;
  saveComposeVoices(voices: ComposeVoice[]): Promise<void>;
  saveComposeApiVoice(voice: ComposeVoice): Promise<ComposeVoice>;
  deleteComposeApiVoice(voice: ComposeVoice): Promise<void>;

  loadAssistTemplates(): Promise<AssistCustomTemplate[]>;
  /** The team's first. */
  loadAssistApiTemplates(): Promise<AssistCustomTemplate[]>;
  saveAssistTemplates(templates: AssistCustomTemplate[]): Promise<void>;
  saveAssistApiTemplate(template: AssistCustomTemplate): Promise<AssistCustomTemplate>;
  deleteAssistApiTemplate(template: AssistCustomTemplate): Promise<void>;

  /** The built-in ones first. */
  loadAssistActions(): Promise<AssistAction[]>;
  /** Shows the change at once; the cloud gets it later. */
  saveAssistAction(action: AssistAction): Promise<void>;
  deleteAssistAction(action: AssistAction): Promise<void>;
  /** Each change from now on. */
  assistActionsObservable(): Observable<AssistAction[]>;
  /** Takes what has changed elsewhere. */
  syncAssistActions(): Promise<void>;

  getAllAssistActionSettings(): Promise<AssistActionSettings>;
  /** Replaces the action's whole setting. */
  saveAssistActionSetting(actionId: string, setting: unknown): Promise<void>;
  /** Changes only what is given. */
  saveAssistActionBarSetting(setting: Record<string, unknown>): Promise<void>;
  saveAssistActionsPerTabSettings(tabKey: string, setting: unknown): Promise<void>;
  /** Each change from now on. */
  assistActionSettingsObservable(): Observable<AssistActionSettings>;

  /** Deletes everything on this machine. */
  tearDown(): Promise<void>;
}

/** A draft as an answer has written it, with what the user has changed in it since. */
export interface DraftVersion {
  answerId: string;
  /** Counted from 1, with those that were forgotten. */
  number: number;
  markdown: string;
  /** Milliseconds since the epoch. */
  time: number;
  /** Paragraphs that the answer has changed; 0 for the first draft. */
  changeCount: number;
}

export interface KeptDraftVersions {
  /** The oldest first. */
  versions: DraftVersion[];
  /** The last answer after which the user has gone on with the draft by hand. */
  passedId?: string | undefined;
}

export interface SessionSync {
  /** To be put into the list, by id. */
  updated: ComposeSession[];
  /** Always empty so far: a session that the cloud lacks may have been made offline. */
  deletedIds: string[];
}

/** The values belong to those who save them. */
export interface AssistActionSettings {
  /** By the id of the action. */
  actionSettings: Record<string, unknown>;
  actionBarSettings: Record<string, unknown>;
  /** By tab. Forgotten when the application ends. */
  perTabSettings: Record<string, unknown>;
}

declare module '#mesh/services.ts' {
  interface Services {
    compose: ComposeService;
  }
}
