/*
 * Converts chat messages and loaded sources into the shapes that the assistant's API takes. A
 * source whose text isn't loaded gives an empty string instead of an error, so its title and type
 * still get through.
 */
import type { PromptMessage, PromptSource } from '#api/routes/assistant.ts';
import {
  getChatSourceRequestType,
  getChatSourceTitle,
  getChatSourceUrl,
} from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import type { LoadedSourceContent } from '#ui/features/sources/entry.ts';

const tags = {
  user: 'user_message',
  assistant: 'assistant_message',
  system: 'system_message',
} as const;

/** Undefined for messages that only the user is to see, and for those that say nothing. */
export function toPromptMessage(message: ChatMessage): PromptMessage | undefined {
  // An empty rawPromptText falls back to the text shown: '' with 'Hi' gives 'Hi'.
  const text = message.rawPromptText || message.text;
  if (message.ignoreMessageForPrompt || !text) return undefined;
  return { '.tag': tags[message.role], content: { text } };
}

export function toPromptSource(
  loaded: LoadedSourceContent,
  withholdContent: boolean,
): PromptSource {
  const { source } = loaded;
  const url = getChatSourceUrl(source);
  // Withheld content still leaves an entry, which lets the assistant ask for the source by
  // position.
  return {
    title: getChatSourceTitle(source),
    ...(url && { url }),
    content: withholdContent ? '' : textOf(loaded),
    type: { '.tag': getChatSourceRequestType(source) },
  };
}

export function textOf(loaded: LoadedSourceContent): string {
  return loaded.state === 'loaded' ? loaded.content : '';
}
