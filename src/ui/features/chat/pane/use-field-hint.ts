import { useQuery } from '@tanstack/react-query';
import { useTranslation } from '#i18n/use-translation.ts';
import type { Chat, ChatPaneProps } from '../chat-part.ts';
import { isForWriting } from '../empty/chat-beginning.tsx';
import { chatPreferences } from '../preferences/chat-preferences.ts';

export interface FieldHintOptions extends Pick<ChatPaneProps, 'variant' | 'placeholder'> {
  /** The user answers in a copy of it. */
  isSomebodyElses: boolean;
  /** What is said next is about the open draft. */
  isAboutDraft: boolean;
}

/** What the empty field of a chat says: what becomes of the words. Undefined for its usual text. */
export function useFieldHint(
  chat: Chat,
  { variant, placeholder, isSomebodyElses, isAboutDraft }: FieldHintOptions,
): string | undefined {
  const { t } = useTranslation();
  const { data: chosenAgent } = useQuery(chatPreferences.selectedAgent);
  const isWriterChosen =
    chosenAgent === 'write' &&
    variant !== 'workflow-agent-preview' &&
    !chat.messageOptions.agentIds;
  if (placeholder) return placeholder;
  if (isSomebodyElses) return t('shared_chat_input_placeholder');
  if (isForWriting(chat) || isAboutDraft || isWriterChosen) {
    return t('compose_prompt_vesk_placeholder');
  }
  return variant === 'stack-sidebar' ? t('stack_chat_assistant_prompt') : undefined;
}
