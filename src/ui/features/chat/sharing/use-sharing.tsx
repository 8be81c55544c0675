/*
 * Gives a chat page its sharing actions and the banner that confirms a copied link. Each action
 * opens the same dialog with an object to share and the messages to preview; when the dialog
 * reports a copied link, the hook remembers the state of the chat at that moment. The banner is
 * derived from comparing that memory with the present state, so no effect or timer has to remove
 * it. The actions are missing when the feature is off, the chat is temporary or the server has no
 * id for it yet.
 */
import { type ReactNode, useState } from 'react';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { findOwnAttachments } from '#chat-model/repeated-attachments.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Check, Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { ShareDialog } from './share-dialog.tsx';
import type { SharedObject } from './share-link.ts';
import { titleOfAnswer } from './shared-answers.ts';
import { showSharedChats } from './shared-chats-dialog.tsx';
import * as styles from './sharing.css.ts';

export interface Sharing {
  /** Opens the dialog for it. Absent where nothing can be shared. */
  shareChat?: () => void;
  /**
   * Takes the answer itself; the question before it is looked up in the conversation. Absent under
   * the same conditions as `shareChat`.
   */
  shareAnswer?: (message: ConversationMessage) => void;
  /** Tells that a link has been copied, until the user closes it or the chat goes on. */
  banner: ReactNode;
}

export function useSharing(
  conversationId: string,
  conversation: Conversation | undefined,
  isTemporary: boolean,
): Sharing {
  const { t } = useTranslation();
  const isEnabled = useFeatureEnabled('vesk_assist_2025_01_16_share_conversation', false);
  // While the conversation is still undefined this yields no server id and an empty list, so the
  // hook can run before it has loaded.
  const { serverConversationId, messages = [], markdownDraft, shareSettings } = conversation ?? {};
  /** The chat as it was when its link was copied. */
  const state = `${conversationId} ${messages.length}`;
  // Keeps whether the link was public as well, since the banner words the two cases differently.
  const [copied, setCopied] = useState<{ state: string; isPublic: boolean }>();
  const close = () => setCopied(undefined);
  // With the link copied at `c1 4`, the next message makes the state `c1 5` and the banner goes.
  // The memory itself stays until it is closed or replaced, so a return to the same chat with the
  // same count shows it again.
  const banner = copied?.state === state && (
    <div className={styles.banner} role="status">
      <UIIcon src={Check} size="small" className={styles.good} />
      <span className={styles.spring}>
        {t(copied.isPublic ? 'link_copied' : 'share_conversation_link_copied_banner')}
      </span>
      <Button variant="borderless" size="small" onClick={showSharedChats}>
        {t('share_conversation_manage_links')}
      </Button>
      <IconButton variant="borderless" size="small" aria-label={t('close')} onClick={close}>
        <UIIcon src={Close} size="small" />
      </IconButton>
    </div>
  );
  // Stands below the hooks, which must run in every render. The banner is still handed out here.
  if (!isEnabled || isTemporary || !serverConversationId) return { banner };

  const share = (object: SharedObject, shown: readonly ConversationMessage[]) =>
    showModal((close) => (
      <ShareDialog
        object={object}
        messages={shown}
        hasDraft={object.type === 'chat_session' && Boolean(markdownDraft)}
        sharedWith={shareSettings?.audience}
        onCopied={(audience) => setCopied({ state, isPublic: audience === 'public' })}
        onManage={showSharedChats}
        onClose={close}
      />
    ));
  return {
    banner,
    shareChat: () =>
      share({ type: 'chat_session', conversationId, serverConversationId }, messages),
    shareAnswer: (message) =>
      share(
        { type: 'chat_message', messageId: message.id, title: titleOfAnswer(message) },
        withQuestion(message, messages),
      ),
  };
}

/** The link of an answer shows what was asked, too, and the files that were attached to that. */
function withQuestion(
  answer: ConversationMessage,
  messages: readonly ConversationMessage[],
): ConversationMessage[] {
  // For the first message this is -1 and for an unknown answer -2. Both find no question, and the
  // answer is then shown alone.
  const place = messages.findIndex(({ id }) => id === answer.id) - 1;
  const question = messages[place];
  if (question?.messageType.case !== 'userMessage') return [answer];
  // Looked up by the question's place in the whole conversation, so the full list has to be
  // passed, not just the two messages.
  const attachments = [...(findOwnAttachments(messages)[place] ?? [])];
  // Copies the question with its own attachments, leaving the message in the conversation as it
  // is.
  const value = { ...question.messageType.value, attachments };
  return [{ ...question, messageType: { case: 'userMessage', value } }, answer];
}
