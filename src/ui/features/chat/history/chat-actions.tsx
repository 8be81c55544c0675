import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { normalizeConversationTitle } from '#chat-model/conversation-info.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { hideModal } from '#ui/design/modal/show-modal.ts';
import { askBeforeDeletion } from '#ui/page/ask-before-deletion.tsx';

/** As the user knows it. */
export function titleOfChat({ title }: Pick<ConversationMetadata, 'title'>): string {
  return normalizeConversationTitle(title) || t('compose_session_untitled_label');
}

/** The service shows the change at once and takes it back when the cloud refuses. */
export function togglePin(chat: ConversationMetadata): Promise<void> {
  const { serverConversationId, pinnedTs } = chat;
  return report(
    'pin_conversation',
    getp('conversation').pinConversation(serverConversationId, !pinnedTs),
  );
}

/** A name that says nothing new changes nothing. */
export async function renameChat(chat: ConversationMetadata, name: string): Promise<void> {
  const title = normalizeConversationTitle(name);
  if (!title || title === normalizeConversationTitle(chat.title)) return;
  const { serverConversationId } = chat;
  await report(
    'rename_conversation',
    getp('conversation').updateConversationMetadata(serverConversationId, { title }),
  );
}

/** Asks first: the whole conversation goes. */
export function deleteChat(
  { serverConversationId }: Pick<ConversationMetadata, 'serverConversationId'>,
  onAnswered: () => void = hideModal,
): void {
  const question = {
    title: t('confirm_delete_chat_title'),
    description: t('confirm_delete_chat_body'),
    onAnswered,
  };
  askBeforeDeletion(
    question,
    () =>
      void report(
        'delete_conversation',
        getp('conversation').deleteConversations([serverConversationId]),
      ),
  );
}

/** The user sees that it didn't work. */
async function report(operation: string, change: Promise<unknown>): Promise<void> {
  try {
    await change;
  } catch (error) {
    const tags = { feature: 'chat', operation };
    reportNonFatalError(ensureErrorObject(error), t('something_went_wrong'), tags);
  }
}
