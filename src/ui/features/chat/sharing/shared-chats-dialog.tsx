/*
 * Lists every chat and answer the user has shared, and lets them open a chat, copy a link or end
 * it. Chats come from the conversation list and answers from a stored list; they are merged into
 * one table whose rows are told apart by the presence of messageId. Choosing to end a link puts
 * the item in state, which swaps the table for a confirmation. Confirming hands the item to
 * endSharing, whose changes reach the table through the refreshed conversation list and the
 * invalidated answers query.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { t as translate } from '#i18n/i18n.ts';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { More } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { copyText } from '#ui/page/copy-text.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { useConversationList } from '../client/conversation-list.ts';
import { useChatNavigation } from '../entry/use-chat-navigation.ts';
import { titleOfChat } from '../history/chat-actions.tsx';
import { changeSharedLink, sharedLinkOf } from './share-link.ts';
import { shareTimesQuery } from './share-times.ts';
import { type SharedAnswer, sharedAnswersQuery } from './shared-answers.ts';
import * as styles from './sharing.css.ts';

/** A whole chat, or one answer. */
type SharedItem = ConversationMetadata | SharedAnswer;

/**
 * Opens the dialog from outside of React's tree of the caller; hideModal is its counterpart and
 * closes it again.
 */
export function showSharedChats(): void {
  showModal(<SharedChatsDialog />);
}

/** The links that the user has given away. */
export function SharedChatsDialog() {
  const { t } = useTranslation();
  const { navigate, conversationRoute } = useChatNavigation();
  const { conversationListState: chats } = useConversationList();
  // Passes the client by hand, so the same cache is used that share-link and shared-answers
  // invalidate after a change.
  const answers = useQuery(sharedAnswersQuery, queryClient);
  // Serves the date column only. If it fails or is still loading, chats show a dash, and the rest
  // of the table works without it.
  const times = useQuery(shareTimesQuery, queryClient);
  // The item that waits for confirmation; undefined means that the table is shown.
  const [ending, setEnding] = useState<SharedItem>();
  const formatSince = (chat: SharedItem) => {
    const isAnswer = 'messageId' in chat;
    // Answers carry their own date, while chats are looked up by their id in the cloud.
    const since = isAnswer ? chat.since.getTime() : times.data?.get(chat.serverConversationId);
    // A dash stands for an unknown time, and 0 counts as unknown: readAnswer and shareTimesQuery
    // both turn an unreadable time into 0, which would otherwise show as a date in 1970.
    return since ? formatTimeAgo(since) : '–';
  };
  // Stays undefined while the chats haven't arrived, which isComplete tells apart from an empty
  // list.
  const sharedChats = chats?.filter(({ shareSettings: settings }) => {
    // The token is required as well, since a row without it would have no link to copy.
    return settings?.audience && settings.audience !== 'none' && settings.sharingToken;
  });
  // Takes whatever has arrived, so chats are shown even while the answers are loading or have
  // failed. Chats come first, then answers with the newest at the top.
  const shared: SharedItem[] = [...(sharedChats ?? []), ...(answers.data ?? [])];
  // The message that nothing is shared may appear only when both lists are known. Until then an
  // empty table reads as loading or, if the answers failed, leaves the retry notice alone.
  const isComplete = sharedChats !== undefined && answers.data !== undefined;
  // Stands after all hooks, so that their order is the same in both views. The component stays
  // mounted, so cancelling brings the table back without loading anew.
  if (ending) {
    return (
      <ConfirmationDialog
        isOpen
        tone="destructive"
        title={t('settings_shared_chats_deactivate_confirm_title')}
        description={t('settings_shared_chats_deactivate_confirm_text')}
        primaryButtonText={t('settings_shared_chats_deactivate')}
        onPrimaryButtonClick={() => {
          // Brings the table back at once while the request runs. The handler still holds the item
          // from its own render, so clearing the state doesn't lose it.
          setEnding(undefined);
          void endSharing(ending, t('settings_shared_chats_deactivate_success'));
        }}
        secondaryButtonText={t('cancel')}
        onSecondaryButtonClick={() => setEnding(undefined)}
      />
    );
  }
  return (
    <Modal
      open
      isCentered
      width={640}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={hideModal}
    >
      <Modal.Header>
        <Modal.Title size="small">{t('settings_shared_chats')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        {answers.isError && (
          <p role="alert">
            {t('something_went_wrong')}{' '}
            <Button variant="borderless" size="small" onClick={() => void answers.refetch()}>
              {t('retry')}
            </Button>
          </p>
        )}
        {shared.length === 0 ? (
          <div className={styles.empty} role="status">
            {isComplete && t('settings_shared_chats_empty')}
            {!isComplete && !answers.isError && t('settings_shared_chats_loading')}
          </div>
        ) : (
          <table className={styles.table}>
            <thead>
              <tr>
                <th className={styles.columnName}>{t('settings_shared_chats_col_name')}</th>
                <th className={styles.columnName}>{t('settings_shared_chats_col_access')}</th>
                <th className={styles.columnName}>{t('settings_shared_chats_col_date_shared')}</th>
                <th />
              </tr>
            </thead>
            <tbody>
              {shared.map((chat) => (
                <tr key={'messageId' in chat ? chat.messageId : chat.serverConversationId}>
                  <td className={joinClasses(styles.cell, redactRecordingClassName)}>
                    {titleOfChat(chat)}
                  </td>
                  <td className={styles.cell}>
                    {t(
                      chat.shareSettings?.audience === 'public'
                        ? 'settings_shared_chats_access_anyone'
                        : 'settings_shared_chats_access_company',
                    )}
                  </td>
                  <td className={styles.cell}>{formatSince(chat)}</td>
                  <td className={styles.cell}>
                    <DropdownMenu
                      minWidth={180}
                      anchor={
                        <IconButton
                          variant="borderless"
                          size="small"
                          aria-label={t('more_actions_for', { name: titleOfChat(chat) })}
                        >
                          <UIIcon src={More} size="small" />
                        </IconButton>
                      }
                      config={{
                        sections: [
                          [
                            ...('messageId' in chat
                              ? []
                              : [
                                  {
                                    key: 'view',
                                    title: t('settings_shared_chats_view_chat'),
                                    onClick: () => {
                                      // The list is itself a modal and would otherwise stay over
                                      // the chat that is opened.
                                      hideModal();
                                      void navigate(conversationRoute(chat));
                                    },
                                  },
                                ]),
                            {
                              key: 'copy',
                              title: t('copy_link'),
                              onClick: () => void copyLink(chat),
                            },
                          ],
                          [
                            {
                              key: 'end',
                              title: t('settings_shared_chats_deactivate'),
                              tone: 'destructive',
                              // Only asks for confirmation; nothing has been ended yet.
                              onClick: () => setEnding(chat),
                            },
                          ],
                        ],
                      }}
                    />
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
        )}
      </Modal.Body>
    </Modal>
  );
}

/**
 * Works for both kinds of item, since each keeps its token in shareSettings. The table filters
 * chats without a token, but an answer may lack one, for instance when it was noted before its
 * link was made; then nothing is copied.
 */
async function copyLink({ shareSettings }: SharedItem): Promise<void> {
  if (shareSettings?.sharingToken) await copyText(sharedLinkOf(shareSettings.sharingToken));
}

/**
 * Catches its own failures and reports them, so the caller needn't await it. The success text
 * comes in already translated, while the failure text uses the translate function that works
 * outside of components.
 */
async function endSharing(item: SharedItem, message: string): Promise<void> {
  try {
    if ('messageId' in item) {
      // The answer already has the messageId and title that a SharedObject needs; only the type is
      // added.
      await changeSharedLink({ ...item, type: 'chat_message' }, 'none');
    } else {
      const { serverConversationId } = item;
      // The row knows the chat by its id in the cloud, but changeSharedLink also needs the local
      // id to read and update the conversation.
      const { id } = await getp('conversation').getConversationByServerId(serverConversationId);
      const object = { type: 'chat_session', conversationId: id, serverConversationId } as const;
      await changeSharedLink(object, 'none');
      // changeLink starts a refresh without waiting for it. This one is awaited, so that the
      // success message comes after the list has been refreshed.
      await getp('conversation').refreshConversationList();
    }
    showSnackbar({ title: message });
  } catch (error) {
    const tags = { feature: 'chat', operation: 'end_sharing' };
    reportNonFatalError(ensureErrorObject(error), translate('something_went_wrong'), tags);
  }
}
