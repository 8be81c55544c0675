import type { Observable } from 'rxjs';
import type {
  AssistAction,
  AssistCustomTemplate,
  ComposeSession,
  ComposeVoice,
  PageView,
  RecordChanges,
} from '#services/assist-data/records.ts';

export type {
  AssistAction,
  AssistCustomTemplate,
  ComposeSession,
  ComposeVoice,
  OtherText,
  PageView,
  RecordChanges,
} from '#services/assist-data/records.ts';

/** A template or a tone for drafts, as far as lists show it. */
export type DraftPreset = Pick<AssistCustomTemplate, 'id' | 'name' | 'description'>;

/**
 * What the writing assistant keeps between runs: sessions, the user's tones and templates, and actions for
 * pages. Each has a copy on this machine and one in the cloud, which gets every change as soon as it can be
 * reached, also after a restart.
 */
export interface ComposeService {
  /** The sessions that this machine has. */
  loadComposeSessions(): Promise<ComposeSession[]>;
  /** Everything first, then each change: of this page and others, and of other machines. */
  composeSessionsObservable(): Observable<RecordChanges<ComposeSession>>;
  /** Takes what has changed elsewhere. Fails when the cloud can't be reached; so do the others. */
  syncComposeSessions(): Promise<void>;
  /**
   * Resolves when it is on the disk.
   *
   * @param view of a page that may not have seen the latest state: what it doesn't know stays.
   */
  saveComposeSession(session: ComposeSession, view?: PageView): Promise<void>;
  /** Resolves when it is noted on the disk. */
  deleteComposeSession(id: string): Promise<void>;

  /** Tones. */
  loadComposeVoices(): Promise<ComposeVoice[]>;
  composeVoicesObservable(): Observable<RecordChanges<ComposeVoice>>;
  syncComposeVoices(): Promise<void>;
  /**
   * Resolves when the cloud has it, or can't be reached. Fails when it refuses the change, which is taken back
   * then; a new tone stays. Deletions and templates do the same.
   */
  saveComposeVoice(voice: ComposeVoice): Promise<void>;
  deleteComposeVoice(id: string): Promise<void>;

  loadAssistTemplates(): Promise<AssistCustomTemplate[]>;
  assistTemplatesObservable(): Observable<RecordChanges<AssistCustomTemplate>>;
  syncAssistTemplates(): Promise<void>;
  saveAssistTemplate(template: AssistCustomTemplate): Promise<void>;
  deleteAssistTemplate(id: string): Promise<void>;

  /** Before the user signs out. Tells how many changes the cloud hasn't taken; they end with the sign-in. */
  sendUnsent(): Promise<number>;

  /** What answers have made of a draft. Only this machine has it. */
  loadDraftVersions(draftId: string): Promise<KeptDraftVersions>;
  /** Replaces them all. */
  saveDraftVersions(draftId: string, kept: KeptDraftVersions): Promise<void>;

  /** The built-in ones first. */
  loadAssistActions(): Promise<AssistAction[]>;
  /** Shows the change at once; the cloud gets it later. */
  saveAssistAction(action: AssistAction): Promise<void>;
  deleteAssistAction(action: AssistAction): Promise<void>;
  /** The list after each change from now on. */
  assistActionsObservable(): Observable<AssistAction[]>;
  /** Takes what has changed elsewhere. */
  syncAssistActions(): Promise<void>;

  getAllAssistActionSettings(): Promise<AssistActionSettings>;
  /** Replaces the action's whole setting. */
  saveAssistActionSetting(actionId: string, setting: unknown): Promise<void>;
  /** Changes only the given settings. */
  saveAssistActionBarSetting(setting: Record<string, unknown>): Promise<void>;
  saveAssistActionsPerTabSettings(tabKey: string, setting: unknown): Promise<void>;
  /** The settings after each change from now on. */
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

/** The values belong to those who save them. */
export interface AssistActionSettings {
  /** Settings by the id of the action. */
  actionSettings: Record<string, unknown>;
  actionBarSettings: Record<string, unknown>;
  /** Settings by tab. Forgotten when the application ends. */
  perTabSettings: Record<string, unknown>;
}

declare module '#mesh/services.ts' {
  interface Services {
    compose: ComposeService;
  }
}
