import type {
  AssistCustomTemplate,
  ComposeSession,
  ComposeVoice,
} from '#services/compose/contract.ts';

/** Lists are undefined until they have been loaded. */
export interface ComposeSessions {
  sessions: readonly ComposeSession[] | undefined;
  /**
   * On this machine at once, in the cloud as soon as the save before it has ended.
   * `onKey` gets the key that the first save in the cloud gives.
   */
  saveSession: (session: ComposeSession, onKey?: (dataId: string) => void) => void;
  deleteSession: (session: ComposeSession) => void;
}

export interface ComposeVoices {
  /** The team's tones first. The built-in ones aren't among them. */
  voices: readonly ComposeVoice[] | undefined;
  /** The list shows it at once. Fails when the cloud refuses, and the list is as it was. */
  saveVoice: (voice: ComposeVoice) => Promise<void>;
  deleteVoice: (id: string) => Promise<void>;
}

export interface AssistTemplates {
  /** The team's templates first, then by name. */
  templates: readonly AssistCustomTemplate[] | undefined;
  /** The list shows it at once. Fails when the cloud refuses, and the list is as it was. */
  saveTemplate: (template: AssistCustomTemplate) => Promise<AssistCustomTemplate>;
  deleteTemplate: (id: string) => Promise<void>;
  /** The built-in ones, in the user's language. */
  defaultTemplates: readonly AssistCustomTemplate[];
}
