import type { KeyboardEvent, RefObject } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ChevronDown, Close, Search } from '#ui/design/icons/component-glyphs.ts';
import { ChevronUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import * as styles from './find-bar.css.ts';
import { useFindInChat } from './use-find-in-chat.ts';

export interface FindBarProps {
  threadRef: RefObject<HTMLElement | null>;
  messages: readonly ConversationMessage[];
  onClose: () => void;
}

/** Looks for a text in the chat that is open. */
export function FindBar({ threadRef, messages, onClose }: FindBarProps) {
  const { t } = useTranslation();
  const { query, setQuery, current, total, go } = useFindInChat(threadRef, messages);
  const handleKey = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return;
    if (event.key === 'Escape') onClose();
    else if (event.key === 'Enter') go(event.shiftKey ? -1 : 1);
    else return;
    event.preventDefault();
    event.stopPropagation();
  };
  return (
    <search className={styles.bar}>
      <TextInput.Container isTransparent className={styles.field}>
        <TextInput.Accessory position="start">
          <UIIcon src={Search} size="small" />
        </TextInput.Accessory>
        <TextInput.Input
          autoFocus
          aria-label={t('chat_search_aria_label')}
          placeholder={t('chat_search_placeholder')}
          value={query}
          onChange={(event) => setQuery(event.target.value)}
          onKeyDown={handleKey}
        />
      </TextInput.Container>
      {query && (
        <span className={styles.count} role="status">
          {total > 0
            ? t('chat_search_match_count', { current, total })
            : t('chat_search_no_matches')}
        </span>
      )}
      <IconButton
        variant="borderless"
        size="small"
        aria-label={t('chat_search_aria_previous')}
        disabled={total === 0}
        onClick={() => go(-1)}
      >
        <UIIcon src={ChevronUp} size="small" />
      </IconButton>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={t('chat_search_aria_next')}
        disabled={total === 0}
        onClick={() => go(1)}
      >
        <UIIcon src={ChevronDown} size="small" />
      </IconButton>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={t('chat_search_aria_close')}
        onClick={onClose}
      >
        <UIIcon src={Close} size="small" />
      </IconButton>
    </search>
  );
}
