import { type ReactNode, type RefObject, useEffect, useState } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { openBodyClass } from '#ui/design/modal/open-modals.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { FindInChatBar } from '../find/find-bar.tsx';

export interface UseFindBarOptions {
  threadRef: RefObject<HTMLElement | null>;
  messages: readonly ConversationMessage[];
  /** Has the whole chat drawn: what isn't there can't be found. */
  showAll: () => void;
  onClose: () => void;
  /** Something else stands beside the chat, and is meant by whoever isn't in the chat. */
  isBeside: boolean;
}

/** Control+F, or Command+F, looks in the chat that is open. */
export function useFindBar({
  threadRef,
  messages,
  showAll,
  onClose,
  isBeside,
}: UseFindBarOptions): {
  findBar: ReactNode;
  openFindBar: (() => void) | undefined;
} {
  const isEnabled = useFeatureEnabled('vesk_chat_2026_04_10_search_within_chat', false);
  const [isOpen, setIsOpen] = useState(false);
  const open = useStableCallback(() => {
    showAll();
    setIsOpen(true);
  });
  useEffect(() => {
    if (!isEnabled) return;
    const handleKey = (event: KeyboardEvent) => {
      if (event.key.toLowerCase() !== 'f' || !(event.ctrlKey || event.metaKey)) return;
      if (event.shiftKey || event.altKey || event.defaultPrevented) return;
      // A dialog above the chat, such as a document, may look in itself.
      if (document.body.classList.contains(openBodyClass)) return;
      const pane = threadRef.current?.closest('section');
      if (isBeside && !(event.target instanceof Node && pane?.contains(event.target))) return;
      event.preventDefault();
      open();
    };
    document.addEventListener('keydown', handleKey);
    return () => document.removeEventListener('keydown', handleKey);
  }, [isEnabled, isBeside, open, threadRef]);
  return {
    findBar: isOpen && isEnabled && (
      <FindInChatBar
        threadRef={threadRef}
        messages={messages}
        onClose={() => {
          setIsOpen(false);
          onClose();
        }}
      />
    ),
    openFindBar: isEnabled ? open : undefined,
  };
}
