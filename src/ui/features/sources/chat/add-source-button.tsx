import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useFileChooser } from '#ui/features/attachments/entry.ts';
import type { Chat } from '#ui/features/chat/entry.ts';
import { sourcesOf } from './conversation-sources.ts';

export function AddSourceButton({ chat, isDisabled }: { chat: Chat; isDisabled: boolean }) {
  const { t } = useTranslation();
  const { uploads } = sourcesOf(chat.conversationId);
  const { chooseFiles, fileInput } = useFileChooser((files) => void uploads.add(files));
  return (
    <>
      {fileInput}
      <IconButton
        variant="borderless"
        aria-label={t('compose_conversation_input_add_sources_action')}
        disabled={isDisabled}
        onClick={chooseFiles}
      >
        <UIIcon src={Plus} />
      </IconButton>
    </>
  );
}
