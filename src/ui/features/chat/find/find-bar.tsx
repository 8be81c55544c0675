/*
 * Joins the general find bar to the search in the open chat: the query and the matches live in
 * `useFindInChat`, and the component turns them into texts and labels.
 */
import type { RefObject } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { FindBar } from '#ui/design/find-bar/find-bar.tsx';
import * as styles from './find-bar.css.ts';
import { useFindInChat } from './use-find-in-chat.ts';

export interface FindInChatBarProps {
  /**
   * Only `article` elements inside it are searched; while it is null nothing is found.
   */
  threadRef: RefObject<HTMLElement | null>;
  /**
   * A new array starts the search again, even with the same query.
   */
  messages: readonly ConversationMessage[];
  onClose: () => void;
}

/** Looks for a text in the chat that is open. */
export function FindInChatBar({ threadRef, messages, onClose }: FindInChatBarProps) {
  const { t } = useTranslation();
  const { query, setQuery, current, total, go } = useFindInChat(threadRef, messages);
  // `current` counts from 1: at index 2 of 7 matches the text gets 3 and 7. An empty query shows
  // no status at all, as `query && count` below sees to.
  const count =
    total > 0 ? t('chat_search_match_count', { current, total }) : t('chat_search_no_matches');
  return (
    <FindBar
      className={styles.bar}
      value={query}
      onChange={setQuery}
      status={query && count}
      canGo={total > 0}
      onGo={go}
      onClose={onClose}
      labels={{
        field: t('chat_search_aria_label'),
        placeholder: t('chat_search_placeholder'),
        previous: t('chat_search_aria_previous'),
        next: t('chat_search_aria_next'),
        close: t('chat_search_aria_close'),
      }}
    />
  );
}
