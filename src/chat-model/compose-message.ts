import type { ChatSource } from './chat-source.ts';

/** A message of the writing assistant's history, which is stored with its session. */
export interface ChatMessage {
  type: 'message';
  role: 'user' | 'assistant' | 'system';
  /** The message as it is shown. */
  text: string;
  /** Milliseconds since the epoch. */
  ts?: number;
  /** What the assistant gets in place of the text. */
  rawPromptText?: string;
  /** What the message stands for, such as a draft that was written. */
  actionContext?: { type: string; queries?: string[]; selectedText?: string };
  referencingSources?: ChatSource[];
  additionalContext?: ChatSource[];
  /** The folder to which the question is narrowed; empty for all of the cloud storage. */
  kqzSearchScope?: string;
  followUpSuggestions?: string[];
  /** The assistant doesn't get it. */
  ignoreMessageForPrompt?: boolean;
}
