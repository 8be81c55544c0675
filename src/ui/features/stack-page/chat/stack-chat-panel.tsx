import { useAtom } from 'jotai';
import {
  type KeyboardEvent,
  type PointerEvent,
  Suspense,
  useEffect,
  useRef,
  useState,
} from 'react';
import { useSearchParams } from 'react-router';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { type ChatNavigationState, createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { NewChat } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import {
  type Chat,
  ConversationChatPane,
  launchChat,
  useConversation,
} from '#ui/features/chat/entry.ts';
import {
  stackChatSidebarWidthAtom,
  stackDetails,
  useAddConversationToStackChats,
} from '#ui/features/stacks/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { findChatSources, toChatSource } from './chat-sources.ts';
import { ChatStart } from './chat-start.tsx';
import * as styles from './stack-chat.css.ts';
import { useEmptyStackReply } from './use-empty-stack-reply.ts';
import { conversationParameters, type StackChatStart } from './use-stack-chat.ts';

export interface StackChatPanelProps {
  start: StackChatStart;
  onNewChat: () => void;
  onClose: () => void;
}

/** A chat with the assistant that knows what is in the page's stack. */
export function StackChatPanel({ start, onNewChat, onClose }: StackChatPanelProps) {
  const { t } = useTranslation();
  const opened = useOpenedConversation(start);
  const { width, handle } = usePanelWidth();
  return (
    <aside
      className={styles.panel}
      style={inlineVars({ [styles.width]: `${width}px` })}
      aria-label={t('chat_label')}
    >
      {handle}
      {opened && (
        <Suspense>
          <OpenChat
            key={opened.conversationId}
            {...opened}
            isQuiet={start.isQuiet}
            onNewChat={onNewChat}
            onClose={onClose}
          />
        </Suspense>
      )}
    </aside>
  );
}

interface OpenedConversation {
  conversationId: string;
  /** What a new one begins with, once it is known. */
  beginning?: Promise<Beginning>;
}

interface Beginning {
  launch: ChatNavigationState;
  /** There is nothing that the assistant could answer from. */
  isUnreadable: boolean;
}

/** The conversation that the address names, or a new one about the stack. */
function useOpenedConversation(start: StackChatStart): OpenedConversation | undefined {
  const { stack, shareId } = useStackPage();
  const [search] = useSearchParams();
  const [opened, setOpened] = useState<OpenedConversation>();

  // biome-ignore lint/correctness/useExhaustiveDependencies: each start is one chat.
  useEffect(() => {
    let isCurrent = true;
    const open = async (): Promise<OpenedConversation> => {
      const service = getp('conversation');
      const [serverId, localId] = conversationParameters.map((name) => search.get(name));
      if (serverId && !start.item) {
        return { conversationId: (await service.getConversationByServerId(serverId)).id };
      }
      if (localId && !start.item) return { conversationId: localId };
      const { id: conversationId } = await service.createNewConversation();
      return { conversationId, beginning: findBeginning(start.item, shareId, stack) };
    };
    open()
      .then((next) => {
        if (isCurrent) setOpened(next);
      })
      .catch(reportChatFailure);
    return () => {
      isCurrent = false;
    };
  }, [start.id]);
  return opened;
}

async function findBeginning(
  item: StackItem | undefined,
  shareId: string,
  stack: Stack | undefined,
): Promise<Beginning> {
  const items = item ? [item] : (stackDetails.read(shareId)?.items ?? []);
  const { sources, isUnreadable } = await findChatSources(items);
  if (item) {
    const scenarioMeta = { type: 'stack_item_summarize', stackSharingId: shareId };
    const chatSources = sources.length > 0 ? sources : [toChatSource(item)];
    const launch = createChatLaunchRequest('stack_item_summarize', { chatSources, scenarioMeta });
    return { launch, isUnreadable: false };
  }
  const scenarioMeta = {
    ...{ type: 'stack', namespaceId: stack?.namespace_id ?? '', sharingId: shareId },
    stackName: stack?.stack_data?.name ?? '',
  };
  const launch = createChatLaunchRequest('stack_chat', { chatSources: sources, scenarioMeta });
  return { launch, isUnreadable };
}

function reportChatFailure(error: unknown): void {
  reportNonFatalError(ensureErrorObject(error), 'new_chat_error', { feature: 'stacks' });
}

function OpenChat({
  conversationId,
  beginning,
  isQuiet,
  onNewChat,
  onClose,
}: OpenedConversation & Omit<StackChatPanelProps, 'start'> & { isQuiet: boolean }) {
  const { t } = useTranslation();
  const [chat, setChat] = useState<Chat>();
  const [isUnreadable, setIsUnreadable] = useState(false);
  const replyForEmptyStack = useEmptyStackReply();
  useConversationAddress(conversationId);
  return (
    <ConversationChatPane
      conversationId={conversationId}
      variant="stack-sidebar"
      isQuiet={isQuiet}
      emptyState={<ChatStart chat={chat} />}
      {...(isUnreadable && { overridePostUserMessage: replyForEmptyStack })}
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
        // Who has begun to write keeps the field.
        const calm = isQuiet ? { ...opened, focusInput() {} } : opened;
        beginning
          ?.then((begun) => {
            setIsUnreadable(begun.isUnreadable);
            return launchChat(calm, begun.launch);
          })
          .catch(reportChatFailure);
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
    if (!serverConversationId || serverConversationId === known) return;
    setSearch(
      (current) => {
        current.delete('conversationId');
        current.set('serverConversationId', serverConversationId);
        return current;
      },
      { replace: true },
    );
  }, [serverConversationId]);
}

/** Pixels. */
const narrowest = 280;
const keyStep = 24;

/** How wide the panel is, and the handle at its edge that changes it. */
function usePanelWidth() {
  const { t } = useTranslation();
  const [stored, setStored] = useAtom(stackChatSidebarWidthAtom);
  const [dragged, setDragged] = useState<number>();
  const begin = useRef({ x: 0, width: 0 });
  const width = Math.max(narrowest, dragged ?? stored);

  const handlers = {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      event.currentTarget.setPointerCapture(event.pointerId);
      const shown = event.currentTarget.parentElement?.offsetWidth ?? width;
      begin.current = { x: event.clientX, width: shown };
      setDragged(shown);
    },
    onPointerMove({ clientX }: PointerEvent) {
      if (dragged !== undefined) setDragged(begin.current.width + begin.current.x - clientX);
    },
    onPointerUp({ currentTarget }: PointerEvent<HTMLElement>) {
      // As wide as it was drawn: the page keeps its part of the window.
      setStored(currentTarget.parentElement?.offsetWidth ?? width);
      setDragged(undefined);
    },
    onKeyDown(event: KeyboardEvent) {
      if (event.key !== 'ArrowLeft' && event.key !== 'ArrowRight') return;
      event.preventDefault();
      setStored(Math.max(narrowest, width + (event.key === 'ArrowLeft' ? keyStep : -keyStep)));
    },
  };
  const handle = (
    // biome-ignore lint/a11y/useSemanticElements: a line that can be dragged
    <div
      role="separator"
      aria-orientation="vertical"
      aria-label={t('chat_label')}
      aria-valuenow={width}
      aria-valuemin={narrowest}
      tabIndex={0}
      className={styles.handle}
      {...handlers}
    />
  );
  return { width, handle };
}
