/*
 * Shows the chat beside a stack, from the choice of its conversation to the address that brings it
 * back after a reload. useOpenedConversation turns the start into a conversation id, and only then
 * is OpenChat mounted, keyed by that id, so another conversation begins with fresh state. The pane
 * hands over its chat through onOpen, after which the chips can post and a start with an item asks
 * for its summary. While the stack holds nothing readable, typed messages go to the message
 * blocker's reply and not to the assistant.
 */
import { Suspense, useEffect, useState } from 'react';
import { useSearchParams } from 'react-router';
import type { StackItem } from '#api/records/stack.ts';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { useReservePanelWidth } from '#ui/design/breakpoints/content-breakpoint.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { NewChat, Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { ServerDrivenProgress } from '#ui/features/answers/entry.ts';
import {
  type Chat,
  ConversationChatPane,
  launchChat,
  useConversation,
} from '#ui/features/chat/entry.ts';
import { useAddStackItemModal } from '#ui/features/stack-adding/entry.ts';
import { useAddConversationToStackChats, useCurrentStackItems } from '#ui/features/stacks/entry.ts';
import { FoldedNavigation } from '#ui/shell/navigation/navigation-state.ts';
import { takeKeyboardOfChat } from '../page/next-page.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { findChatSources, toChatSource } from './chat-sources.ts';
import { ExistingStackEmptyChatInstructions } from './existing-stack-empty-chat-instructions.tsx';
import { NewStackEmptyChat } from './new-stack-empty-chat.tsx';
import { reportChatFailure } from './report-chat-failure.ts';
import * as styles from './stack-chat.css.ts';
import { findUnsentQuestion, noteChatBeside, takeLeftQuestions } from './unsent-questions.ts';
import { usePanelWidth } from './use-panel-width.tsx';
import { conversationParameters, type StackChatStart } from './use-stack-chat.ts';
import { useStackChatMessageBlocker } from './use-stack-chat-message-blocker.ts';
import { useStackKnowledge } from './use-stack-knowledge.ts';

export interface StackChatPanelProps {
  start: StackChatStart;
  onNewChat: () => void;
  onClose: () => void;
}

/** A chat with the assistant that knows what is in the page's stack. */
export function StackChatPanel({ start, onNewChat, onClose }: StackChatPanelProps) {
  const { t } = useTranslation();
  const opened = useOpenedConversation(start);
  const { shareId } = useStackPage();
  // Taken in the initializer, so once for the life of the panel: later renders and later starts
  // keep the first answer.
  const [hasKeyboard] = useState(() => takeKeyboardOfChat(shareId));
  const { width, handle } = usePanelWidth();
  useReservePanelWidth({ width, side: 'right' });
  return (
    <aside
      className={styles.panel}
      style={inlineVars({ [styles.width]: `${width}px` })}
      aria-label={t('chat_label')}
      data-is-stack-chat
    >
      {handle}
      {/* One that came by itself takes nothing away from those who go from stack to stack. */}
      {(!start.isQuiet || start.item) && <FoldedNavigation />}
      {opened && (
        <Suspense>
          <OpenChat
            key={opened.conversationId}
            {...opened}
            isQuiet={start.isQuiet && !hasKeyboard}
            onNewChat={onNewChat}
            onClose={onClose}
          />
        </Suspense>
      )}
    </aside>
  );
}

/**
 * A conversation found by the address or by its unsent question comes without the item, so opening
 * it again never posts a second summary.
 */
interface OpenedConversation {
  conversationId: string;
  /** The item that a new chat begins by summing up. */
  item?: StackItem;
}

/** The conversation that the address names, one with a question that waits to be sent, or a new one. */
function useOpenedConversation({
  id,
  item,
  isQuiet,
  isFromAddress,
}: StackChatStart): OpenedConversation | undefined {
  const { shareId } = useStackPage();
  const [search] = useSearchParams();
  // Undefined until the first conversation is found, which leaves the panel empty. On a later
  // start the earlier conversation stays in view until the next one is ready.
  const [opened, setOpened] = useState<OpenedConversation>();

  // biome-ignore lint/correctness/useExhaustiveDependencies: each start is one chat.
  useEffect(() => {
    // Belongs to one run of the effect. The cleanup clears it when the start changes or the panel
    // goes.
    let isCurrent = true;
    const open = async (): Promise<OpenedConversation> => {
      const service = getp('conversation');
      // The address may still have the conversation that was left for this chat.
      const [serverId, localId] = isFromAddress
        ? conversationParameters.map((name) => search.get(name))
        : [];
      // The first of conversationParameters must name the server's id and the second the local
      // one. Both are undefined for a start that is not from the address, and null when the
      // address lacks them.
      if (serverId) {
        // The rest of the panel works with local ids, so the id of the server is exchanged for one
        // first. If that fails, nothing is opened and the failure is reported.
        return { conversationId: (await service.getConversationByServerId(serverId)).id };
      }
      if (localId) return { conversationId: localId };
      // A start with an item skips this, because its summary belongs in a new conversation and not
      // in one with a half-written question.
      const unsent = item ? undefined : await findUnsentQuestion(shareId, !isQuiet);
      if (unsent) return { conversationId: unsent };
      const { id: conversationId } = await service.createNewConversation();
      if (item) return { conversationId, item };
      // Awaited before the id is returned, so the pane is not mounted until this is done.
      await takeLeftQuestions(shareId, conversationId);
      return { conversationId };
    };
    open()
      .then((next) => {
        // Opening takes several requests, and a slow one may end after a newer start has been
        // served. If the first takes two seconds and the second one, the first result comes last
        // and is dropped, and it is not noted as the chat beside the stack either.
        if (!isCurrent) return;
        noteChatBeside(shareId, next.conversationId);
        setOpened(next);
      })
      .catch(reportChatFailure);
    return () => {
      isCurrent = false;
    };
  }, [id]);
  return opened;
}

async function sumUp(chat: Chat, item: StackItem, stackSharingId: string): Promise<void> {
  const { sources } = await findChatSources([item]);
  // If the item is unreadable, or nothing was learned of it in time, it is still sent, with its
  // name and any address but no uuid. So the summary is asked for in either case.
  const chatSources = sources.length > 0 ? sources : [toChatSource(item)];
  const scenarioMeta = { type: 'stack_item_summarize', stackSharingId };
  await launchChat(
    chat,
    createChatLaunchRequest('stack_item_summarize', { chatSources, scenarioMeta }),
  );
}

function OpenChat({
  conversationId,
  item,
  isQuiet,
  onNewChat,
  onClose,
}: OpenedConversation & Omit<StackChatPanelProps, 'start'> & { isQuiet: boolean }) {
  const { t } = useTranslation();
  const { shareId, edited, mayEdit } = useStackPage();
  // Undefined until the pane calls onOpen. With an item to sum up, useStackKnowledge gets
  // undefined instead, as sumUp sends that item as the source itself.
  const [chat, setChat] = useState<Chat>();
  // There is nothing in a stack that is only being made.
  const isUnreadable = useStackKnowledge(item ? undefined : chat) || !shareId;
  // A list that is not there yet counts as empty, just like one of length 0. The reply replaces
  // posting only while the stack is unreadable. The progress and the button to add content share
  // one place after the messages, and isReplying makes sure that only one of them is set.
  const { isReplying, hasReplied, reply, letNextPass } = useStackChatMessageBlocker(
    !useCurrentStackItems()?.length,
  );
  const openContentDialog = useAddStackItemModal(edited);
  useConversationAddress(conversationId);
  return (
    <ConversationChatPane
      conversationId={conversationId}
      variant="stack-sidebar"
      isQuiet={isQuiet}
      emptyState={
        shareId ? (
          <ExistingStackEmptyChatInstructions chat={chat} />
        ) : (
          <NewStackEmptyChat
            chat={chat}
            onAddContent={() => openContentDialog()}
            onAsk={letNextPass}
          />
        )
      }
      {...(isUnreadable && { overridePostUserMessage: reply })}
      {...(isReplying && {
        afterMessagesNode: <ServerDrivenProgress updates={[]} isWaitingForResponse />,
      })}
      {...(isUnreadable &&
        hasReplied &&
        !isReplying &&
        mayEdit && {
          afterMessagesNode: (
            <Button
              variant="opacity"
              className={styles.addContent}
              withIconStart={<UIIcon src={Plus} />}
              onClick={() => openContentDialog()}
            >
              {t('stack_autoreply_add_to_stack_cta')}
            </Button>
          ),
        })}
      rightTitleActions={
        <>
          <IconButton
            variant="borderless"
            iconSize={16}
            aria-label={t('new_chat')}
            onClick={onNewChat}
          >
            <UIIcon src={NewChat} />
          </IconButton>
          <IconButton variant="borderless" iconSize={18} aria-label={t('close')} onClick={onClose}>
            <UIIcon src={Close} />
          </IconButton>
        </>
      }
      onOpen={(opened) => {
        setChat(opened);
        // Waits for onOpen because the launch needs an open chat. Nothing awaits the promise, so
        // its failure is reported here.
        if (item) sumUp(opened, item, shareId).catch(reportChatFailure);
      }}
    />
  );
}

/** After a reload the same conversation is there. */
function useConversationAddress(conversationId: string): void {
  const { shareId } = useStackPage();
  const { conversation } = useConversation(conversationId);
  const { serverConversationId, title } = conversation ?? {};
  const [search, setSearch] = useSearchParams();
  useAddConversationToStackChats(shareId, serverConversationId, title);
  const known = search.get('serverConversationId');
  // biome-ignore lint/correctness/useExhaustiveDependencies: the address follows the conversation.
  useEffect(() => {
    // A new conversation has no server id at first, and the address is then left alone. After a
    // reload the address already has the id, so there is nothing to set.
    if (!serverConversationId || serverConversationId === known) return;
    setSearch(
      (current) => {
        // The local id gives way to the server's, so the address names the conversation once.
        // Other parameters stay, and the history entry is replaced, so going back does not lead to
        // the same page without the id.
        current.delete('conversationId');
        current.set('serverConversationId', serverConversationId);
        return current;
      },
      { replace: true },
    );
  }, [serverConversationId]);
}
