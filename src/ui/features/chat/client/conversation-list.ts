import { atom, useAtomValue } from 'jotai';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { isOwnChat } from '#chat-model/conversation-info.ts';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { followed } from '#ui/page/followed.ts';

const log = tagged('chat-history');

const listAtom = followed(() => get('conversation').observeConversationList());

/** Milliseconds between two looks at what other devices have done, while the window can be seen. */
const lookPaceMs = 60_000;

/** For those who have just opened a list of chats. */
export function lookForOtherDevices(): void {
  if (document.visibilityState !== 'visible') return;
  getp('conversation')
    .followOtherDevices()
    // The next look comes soon.
    .catch((error: unknown) => log.debug('Other devices could not be followed', error));
}

const otherDevicesAtom = atom(undefined);
otherDevicesAtom.onMount = () => {
  const timer = setInterval(lookForOtherDevices, lookPaceMs);
  document.addEventListener('visibilitychange', lookForOtherDevices);
  window.addEventListener('focus', lookForOtherDevices);
  return () => {
    clearInterval(timer);
    document.removeEventListener('visibilitychange', lookForOtherDevices);
    window.removeEventListener('focus', lookForOtherDevices);
  };
};

/** Undefined until the history has been read. While it is shown, it follows the user's other devices. */
export const conversationListAtom = atom((read) => {
  read(otherDevicesAtom);
  return read(listAtom);
});

const chatsAtom = atom((get) => get(conversationListAtom)?.filter(isOwnChat));

export function useConversationList(): {
  conversationListState: readonly ConversationMetadata[] | undefined;
  /** What the user knows as their chats, pinned ones first. */
  filteredConversationList: readonly ConversationMetadata[] | undefined;
} {
  return {
    conversationListState: useAtomValue(conversationListAtom),
    filteredConversationList: useAtomValue(chatsAtom),
  };
}
