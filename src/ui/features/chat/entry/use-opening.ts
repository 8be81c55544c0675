import { useCallback, useEffect, useRef, useState } from 'react';
import { type Location, useLocation, useNavigate } from 'react-router';
import type { ChatNavigationState } from '#chat-model/launch-request.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { conversationRoute } from './chat-route.ts';

const log = tagged('chat-entry');

/** What is under way between an address and its conversation. */
export type Opening =
  | { status: 'opening' }
  /** With what a new conversation begins with. */
  | { status: 'open'; conversationId: string; launch: ChatNavigationState | undefined }
  | { status: 'failed'; retry: () => void };

/** The chat last open in this window, by its id on this machine. */
let lastOpenId: string | undefined;

/** Opens what the address names, once for each navigation. */
export function useOpening() {
  const location = useLocation();
  const navigate = useNavigate();
  const [opening, setOpening] = useState<Opening>({ status: 'opening' });
  /** Of the conversation that is open. The page writes it itself, which is no navigation of the user's. */
  const openAddress = useRef<string>(undefined);
  /** Its key wouldn't do: all addresses that are typed have the same one. */
  const handled = useRef<Location>(undefined);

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
    if (openAddress.current === address) return;
    openAddress.current = undefined;
    const launch: ChatNavigationState = isRecord(state) ? state : {};

    const open = async () => {
      const { id, isNew } = await findConversation(search, launch);
      if (handled.current !== location) return;
      lastOpenId = id;
      if (search) openAddress.current = address;
      else await replaceAddress(conversationRoute({ clientConversationId: id }));
      setOpening({ status: 'open', conversationId: id, launch: isNew ? launch : undefined });
    };
    const start = () => {
      setOpening({ status: 'opening' });
      open().catch((error: unknown) => {
        void log.errorRemoteNoPii('A conversation could not be opened', error);
        if (handled.current === location) setOpening({ status: 'failed', retry: start });
      });
    };
    start();
  }, [location, replaceAddress]);

  return { opening, replaceAddress };
}

async function findConversation(
  search: string,
  launch: ChatNavigationState,
): Promise<{ id: string; isNew: boolean }> {
  const service = getp('conversation');
  const parameters = new URLSearchParams(search);
  const serverId = parameters.get('serverConversationId');
  if (serverId) return { id: (await service.getConversationByServerId(serverId)).id, isNew: false };
  const asksForNew = launch.reset === true || launch.conversationType !== undefined;
  const known = parameters.get('conversationId') ?? (asksForNew ? undefined : lastOpenId);
  if (known) return { id: known, isNew: false };
  return { id: (await service.createNewConversation()).id, isNew: true };
}
