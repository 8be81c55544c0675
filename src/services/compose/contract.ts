/** A template or a tone for drafts that the user has made. */
export interface DraftPreset {
  id: string;
  name: string;
  description: string;
}

/** What the writing assistant keeps between runs. */
export interface ComposeService {
  loadAssistTemplates(): Promise<DraftPreset[]>;
  /** The user's tones. */
  loadComposeVoices(): Promise<DraftPreset[]>;
}

declare module '#mesh/services.ts' {
  interface Services {
    compose: ComposeService;
  }
}
