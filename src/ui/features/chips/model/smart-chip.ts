import type { SmartChipKind } from './chip-kinds.ts';

/** An app that a prompt is about. */
export interface PromptConnector {
  /** The type of the app, however that is spelt. */
  connectorName: string;
  displayName: string;
  iconUrl?: string | undefined;
}

export interface ChipPrompt {
  label: string;
  /** The text that is sent to the assistant. */
  prompt: string;
  /** What it is about, in English, for prompts that are translated. */
  topic?: string;
  /** The prompt was made for this user. */
  isPersonalized?: boolean;
  connectorIcons?: readonly PromptConnector[];
}

export interface SmartChip {
  id: SmartChipKind;
  prompts: readonly ChipPrompt[];
}

export type GroupedPrompts = Readonly<Record<SmartChipKind, readonly ChipPrompt[]>>;
