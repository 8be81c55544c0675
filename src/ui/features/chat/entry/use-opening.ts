import { getDefaultStore } from 'jotai';
import { useCallback, useEffect, useRef, useState } from 'react';
import { type Location, useLocation } from 'react-router';
import { isOutOfReach } from '#api/api-response-error.ts';
import type { ChatNavigationState } from '#chat-model/launch-request.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useIsHere } from '#ui/page/use-is-here.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { chatAttachments } from '../assistant/chat-parts.ts';
import { messageOptionsAtom } from '../assistant/chat-state.ts';
import { conversationRoute } from './chat-route.ts';
import { findPreparation } from './find-preparation.ts';
import { openSharedChat, type SharedChat } from './open-shared-chat.ts';
import { putUnsent } from './unsent-work.ts';
import { useChatNavigation } from './use-chat-navigation.ts';

const log = tagged('chat-entry');

/** What is under way between an address and its conversation. */
export type Opening =
  | { status: 'opening' }
  /** With what a new conversation begins with. */
  | {
      status: 'open';
      conversationId: string;
      launch: ChatNavigationState | undefined;
      shared: SharedChat | undefined;
      /** Nothing has been said in the conversation. */
      isNew: boolean;
    }
  | { status: 'failed'; retry: () => void }
  | { status: 'gone' };

/** The chat last open in this window, by its id on this machine. */
let lastOpenId: string | undefined;

/** The last chat that was begun in this window. Nobody else knows it until something is said there. */
let lastNewId: string | undefined;

/** A chat that has ended isn't opened again. */
export function forgetLastOpen(conversationId: string): void {
  if (lastOpenId === conversationId) lastOpenId = undefined;
  if (lastNewId === conversationId) lastNewId = undefined;
}

/** Opens what the address names, once for each navigation. */
export function useOpening() {
  const location = useLocation();
  const { navigate } = useChatNavigation();
  const [opening, setOpening] = useState<Opening>({ status: 'opening' });
  /** Of the conversation that is open. The page writes it itself, which is no navigation of the user's. */
  const openAddress = useRef<string>(undefined);
  /** The location's key wouldn't do: all addresses that are typed have the same one. */
  const handled = useRef<Location>(undefined);
  const isHere = useIsHere();

  const replaceAddress = useCallback(
    (address: string) => {
      openAddress.current = address;
      // Without the state: after a reload the question would be asked again.
      return navigate(address, { replace: true });
    },
    [navigate],
  );

  useEffect(() => {
    const { pathname, search, state } = location;
    if (handled.current === location) return;
    handled.current = location;
    const address = pathname + search;
    const launch: ChatNavigationState = isRecord(state) ? state : {};
    if (openAddress.current === address) {
      if (lastOpenId && putUnsent(lastOpenId, launch)) void replaceAddress(address);
      return;
    }
    openAddress.current = undefined;
    if (launch.serverConversationId) {
      void navigate(conversationRoute(launch), { replace: true });
      return;
    }

    const open = async () => {
      const { id, launch: rest, shared, isNew = false } = await findConversation(search, launch);
      const hasUnsent = putUnsent(id, launch);
      // The launcher hands a chat to the main window and goes home itself: its address must not come back.
      if (handled.current !== location || !isHere.current) return;
      lastOpenId = id;
      if (search && !rest && !hasUnsent) openAddress.current = address;
      else await replaceAddress(search ? address : conversationRoute({ clientConversationId: id }));
      setOpening({ status: 'open', conversationId: id, launch: rest, shared, isNew });
    };
    const start = () => {
      setOpening({ status: 'opening' });
      open().catch((error: unknown) => {
        log.errorRemoteNoPii('A conversation could not be opened', error);
        if (handled.current !== location) return;
        setOpening(isOutOfReach(error) ? { status: 'gone' } : { status: 'failed', retry: start });
      });
    };
    start();
  }, [location, navigate, replaceAddress, isHere]);

  return { opening, replaceAddress };
}

interface FoundConversation {
  id: string;
  /** What the conversation still has to begin with. */
  launch?: ChatNavigationState;
  shared?: SharedChat;
  isNew?: boolean;
}

async function findConversation(
  search: string,
  launch: ChatNavigationState,
): Promise<FoundConversation> {
  const service = getp('conversation');
  const parameters = new URLSearchParams(search);
  const sharingToken = parameters.get('sharingToken');
  if (sharingToken) return openSharedChat(sharingToken);
  const serverId = parameters.get('serverConversationId') ?? (await findPreparation(launch));
  const localId = parameters.get('conversationId');
  if (serverId || localId) {
    const id = serverId ? (await service.getConversationByServerId(serverId)).id : (localId ?? '');
    // Whatever else was asked is in the conversation already.
    return launch.conversationType === 'AskFollowUp' ? { id, launch } : { id };
  }
  const asksForNew = launch.reset === true || launch.conversationType !== undefined;
  if (!asksForNew && lastOpenId) return { id: lastOpenId };
  const id = (await findUnsentChat(launch)) ?? (await service.createNewConversation()).id;
  lastNewId = id;
  return { id, launch, isNew: true };
}

/** A new chat that was left with a text or sources in its field. No list has it, so they would be lost. */
async function findUnsentChat({
  conversationType,
  meetingEventUuid,
}: ChatNavigationState): Promise<string | undefined> {
  if (conversationType !== undefined || meetingEventUuid !== undefined) return undefined;
  const id = lastNewId ?? (await takeChatOfFormerRun());
  if (!id) return undefined;
  const store = getDefaultStore();
  const isTemporary = store.get(messageOptionsAtom(id)).skipPersistence;
  const attached = chatAttachments && store.get(chatAttachments.stateAtom(id));
  const hasContent = Boolean(attached?.count) || store.get(unsentTextAtom(id)).trim() !== '';
  if (isTemporary || !hasContent) return undefined;
  const { messages } = await getp('conversation').getConversation(id);
  return messages.length === 0 ? id : undefined;
}

async function takeChatOfFormerRun(): Promise<string | undefined> {
  const service = getp('conversation');
  const id = await service.takeUnsentChat();
  if (id) getDefaultStore().set(unsentTextAtom(id), await service.getUnsentPrompt(id));
  return id;
}
