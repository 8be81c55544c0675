/*
 * Shows a button in the chat input that opens the library, and starts a draft from the template or
 * tone picked there. Either choice becomes a launch request that goes through begin to launchChat.
 * A template also switches the selected agent to 'write' first.
 */
import { PencilRuler } from 'lucide-react';
import { type ChatLaunchRequest, createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { type Chat, launchChat, useModelAgentPreferences } from '#ui/features/chat/entry.ts';
import { useAIToolLibrary } from '../use-ai-tool-library.tsx';
import { useNewestTools } from './use-newest-tools.ts';

const WritingTools = createGlyph(PencilRuler);

/** Where a draft can begin. */
export function LibraryButton({ chat }: { chat: Chat }) {
  const { t } = useTranslation();
  const { conversation, messageOptions } = chat;
  const { saveSelectedAgent } = useModelAgentPreferences();
  const isWriting = messageOptions.agentIds?.includes('write') ?? false;
  const begin = async (launch: ChatLaunchRequest) => {
    // isWriting is the value from the render in which the choice was made, so the switch to
    // 'write' in onUseTemplate does not change it here.
    await launchChat(chat, launch, { keepsChoice: true });
    // The first choice comes with a question, which takes the focus.
    if (isWriting) chat.focusInput();
  };
  const { openLibrary, library } = useAIToolLibrary({
    onUseTemplate(id) {
      // The menu of agents shows who writes, and lets the user choose another.
      void saveSelectedAgent('write');
      void begin(createChatLaunchRequest('draft_with_template', { templateId: id }));
    },
    onUseVoice: (id) =>
      void begin(createChatLaunchRequest('omnibox_draft_with_tone', { voiceId: id })),
  });
  // A draft of nothing but whitespace counts as none.
  const hasDraft = Boolean(conversation?.markdownDraft?.trim());
  useNewestTools(isWriting && !hasDraft);
  const isEmpty = (conversation?.messages.length ?? 0) === 0;
  // Chats about something, such as a stack, are for questions.
  const isAboutSomething = Boolean(messageOptions.clientContext || messageOptions.stackId);
  // Stands after all hooks, which have to run on every render. A chat with three messages and no
  // draft keeps the button if 'write' is among its agents, and loses it otherwise.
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
