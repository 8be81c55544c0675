import { useAtom, useAtomValue, useSetAtom, useStore } from 'jotai';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useSearchParams } from 'react-router';
import type { StackItem } from '#api/records/stack.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import {
  newStackChatClosedAtom,
  stackChatCloseEvent,
  stackChatOpenAtom,
  stackChatOpenEvent,
  stackChatOpenRequestTokenAtom,
  stackChatSidebarUserClosedAtom,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { mostCoveredWidth } from './stack-chat.css.ts';

/** What a chat beside a stack begins with. */
export interface StackChatStart {
  /** The number of the chat: another one begins another chat. */
  id: number;
  /** The chat has opened by itself: the keyboard stays where it is. */
  isQuiet: boolean;
  /** Goes on with the conversation that the address names, if it does. Else it is a new one. */
  isFromAddress?: boolean;
  /** An item that is summed up at once. */
  item?: StackItem;
}

export interface StackChat {
  /** Undefined while the chat is closed. */
  start: StackChatStart | undefined;
  /** Begins a new chat each time. */
  open: () => void;
  summarize: (item: StackItem) => void;
  /** The chat stays closed beside this stack until the user opens it again. */
  close: () => void;
}

export const conversationParameters = ['serverConversationId', 'conversationId'] as const;

/** The chat beside the page's stack. It opens by itself beside each stack until the user closes it. */
export function useStackChat(): StackChat {
  const { stack, shareId: pageShareId, isPublicPreview, scroller } = useStackPage();
  const shareId = getStackShareId(stack);
  /** The stack is only being made. */
  const isNew = !pageShareId;
  const store = useStore();
  const report = useStackEventReporter(stack);
  const [isOpen, setIsOpen] = useAtom(stackChatOpenAtom);
  const setToken = useSetAtom(stackChatOpenRequestTokenAtom);
  const closedBeside = useAtomValue(stackChatSidebarUserClosedAtom);
  const setClosedBeside = useSetAtom(stackChatSidebarUserClosedAtom);
  const [isClosedBesideNew, setClosedBesideNew] = useAtom(newStackChatClosedAtom);
  const { settings } = useSettings('disableStackChatAutoOpen');
  const [search, setSearch] = useSearchParams();
  const [start, setStart] = useState<StackChatStart>();
  const isDecided = useRef(false);

  const begin = useCallback(
    (more: Omit<StackChatStart, 'id'>) => {
      setToken((token) => token + 1);
      setStart({ ...more, id: store.get(stackChatOpenRequestTokenAtom) });
      setIsOpen(true);
    },
    [store, setToken, setIsOpen],
  );
  const openByUser = (more: Omit<StackChatStart, 'id'>) => {
    if (!shareId && !isNew) return;
    if (shareId) {
      const { [shareId]: _, ...others } = closedBeside;
      setClosedBeside(others);
    }
    setClosedBesideNew(false);
    leaveConversation();
    begin(more);
  };
  const leaveConversation = () => {
    if (!conversationParameters.some((name) => search.has(name))) return;
    setSearch(
      (current) => {
        for (const name of conversationParameters) current.delete(name);
        return current;
      },
      { replace: true },
    );
  };

  const mayOpen = settings !== null && Boolean(shareId || isNew) && !isPublicPreview;
  const isWanted =
    !settings?.disableStackChatAutoOpen &&
    !(shareId && closedBeside[shareId] === true) &&
    !(isNew && isClosedBesideNew);
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each page.
  useEffect(() => {
    if (!mayOpen || !scroller || isDecided.current) return;
    isDecided.current = true;
    // An address with a conversation was opened for the sake of that.
    const isNamed = conversationParameters.some((name) => search.has(name));
    // Where there is no room for both, the stack would be hidden.
    const mayStandBeside = isWanted && scroller.offsetWidth > mostCoveredWidth;
    if (!mayStandBeside && !isNamed) return;
    begin({ isQuiet: true, isFromAddress: true });
    report(stackChatOpenEvent({ actionSurfaceComponent: 'sidebar' }));
  }, [mayOpen, scroller]);
  useEffect(() => () => setIsOpen(false), [setIsOpen]);

  // One that opened by itself and in which nothing was said gives way when the window gets narrow.
  const isIdle = start?.isQuiet && !start.item && !search.has(conversationParameters[0]);
  const canCover = isOpen && isIdle === true;
  useEffect(() => {
    const page = scroller?.parentElement?.parentElement;
    if (!page || !canCover) return;
    const sizes = new ResizeObserver(() => {
      if (page.offsetWidth > 0 && page.offsetWidth <= mostCoveredWidth) setIsOpen(false);
    });
    sizes.observe(page);
    return () => sizes.disconnect();
  }, [scroller, canCover, setIsOpen]);

  return {
    start: isOpen ? start : undefined,
    open: () => openByUser({ isQuiet: false }),
    summarize: (item) => openByUser({ isQuiet: true, item }),
    close() {
      report(stackChatCloseEvent({ actionSurfaceComponent: 'sidebar' }));
      if (shareId) setClosedBeside({ ...closedBeside, [shareId]: true });
      if (isNew) setClosedBesideNew(true);
      leaveConversation();
      setIsOpen(false);
    },
  };
}
