import { PencilRuler } from 'lucide-react';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { type Chat, launchChat } from '#ui/features/chat/entry.ts';
import {
  getTemplateRewriteMessage,
  getToneRewriteMessage,
  useAssistTemplates,
  useComposeVoices,
} from '#ui/features/compose/entry.ts';
import { useToolLibrary } from '../use-tool-library.tsx';
import { chooseTemplate, chooseVoice } from './library-choice.ts';

const WritingTools = createGlyph(PencilRuler);

/** The library for a chat: for the draft that it works on, or for a new one. */
function useChatLibrary(chat: Chat) {
  const { conversation, conversationId, messageOptions } = chat;
  const { templates = [] } = useAssistTemplates();
  const { voices = [] } = useComposeVoices();
  const hasDraft = Boolean(conversation?.markdownDraft?.trim());
  const isWriting = messageOptions.agentIds?.includes('write') ?? false;
  const rewrite = (text: string) => void chat.submitMessage(text, { agentIds: ['write'] });
  const library = useToolLibrary({
    onUseTemplate(id, name) {
      chooseTemplate(conversationId, { id, name }, templates);
      if (hasDraft) rewrite(getTemplateRewriteMessage(id, templates));
      else
        void launchChat(chat, createChatLaunchRequest('draft_with_template', { templateId: id }));
    },
    onUseVoice(id, name) {
      chooseVoice(conversationId, { id, name }, voices);
      if (hasDraft) rewrite(getToneRewriteMessage(id, voices));
      // A chat that writes may have its template already.
      else if (!isWriting) {
        void launchChat(chat, createChatLaunchRequest('omnibox_draft_with_tone', { voiceId: id }));
      }
    },
  });
  return { ...library, hasDraft, isWriting };
}

/** Where a draft can begin. */
export function LibraryButton({ chat }: { chat: Chat }) {
  const { t } = useTranslation();
  const { openLibrary, library, hasDraft, isWriting } = useChatLibrary(chat);
  const isEmpty = (chat.conversation?.messages.length ?? 0) === 0;
  // Chats about something, such as a stack, are for questions.
  const isAboutSomething = Boolean(
    chat.messageOptions.clientContext || chat.messageOptions.stackId,
  );
  if (hasDraft || isAboutSomething || !(isEmpty || isWriting)) return null;
  return (
    <>
      <Tooltip title={t('ai_tool_library_title')}>
        <IconButton
          variant="borderless"
          aria-label={t('ai_tool_library_title')}
          onClick={() => openLibrary()}
        >
          <UIIcon src={WritingTools} />
        </IconButton>
      </Tooltip>
      {library}
    </>
  );
}

/** Below the answer that has written a draft: the composer has no room beside one. */
export function LibraryChip({ chat }: { chat: Chat }) {
  const { t } = useTranslation();
  const { openLibrary, library, hasDraft } = useChatLibrary(chat);
  if (!hasDraft) return null;
  return (
    <div>
      <Chip onClick={() => openLibrary()}>
        <Chip.IconAccessory>
          <UIIcon src={WritingTools} />
        </Chip.IconAccessory>
        <Chip.Content>{t('ai_tool_library_title')}</Chip.Content>
      </Chip>
      {library}
    </div>
  );
}
