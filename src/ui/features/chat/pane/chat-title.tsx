/*
 * Draws the head of a chat pane: the title, or a field to rename it, between whatever the caller
 * puts left and right, followed by the buttons for the whole chat. The entry in the conversation
 * list with the same server id decides whether the chat can be renamed, pinned or deleted; until
 * there is one, the menu is missing. Renaming starts in the menu, swaps the heading for the input,
 * and ends through one shared callback. The title is memoized, so callers keep it from being drawn
 * anew by passing props that stay the same.
 */
import { MessageCircleDashed, Share } from 'lucide-react';
import { memo, type ReactNode, useState } from 'react';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Edit, History, More, NewChat, Pin, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu, type DropdownMenuItem } from '#ui/design/menu/dropdown-menu.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useConversationList } from '../client/conversation-list.ts';
import { useChatNavigation } from '../entry/use-chat-navigation.ts';
import { deleteChat, togglePin } from '../history/chat-actions.tsx';
import { InlineRenameInput } from '../history/inline-rename-input.tsx';
import { showHistory } from '../history/show-history.tsx';
import { useCanPin } from '../history/use-can-pin.ts';
import { useConversationRename } from '../history/use-conversation-rename.ts';
import * as styles from './conversation-chat-pane.css.ts';

/**
 * Made once for the module: a glyph created during rendering would be a new component each time,
 * and React would mount it afresh.
 */
const ShareOut = createGlyph(Share);
const Temporary = createGlyph(MessageCircleDashed);

export interface ChatTitleProps {
  title: string;
  /**
   * Undefined until the chat has an id from the server; without it no list entry is looked up.
   */
  serverConversationId: string | undefined;
  /** Nothing has been said in the chat yet. */
  isEmpty: boolean;
  /** Where there is no room for them, or others stand in their place. */
  hasActions: boolean;
  /** Whether nothing of the chat is kept. Without the function it can't be changed any more. */
  isTemporary: boolean;
  /**
   * The button for a temporary chat is drawn only while the chat is temporary, so here this
   * function can only switch it off.
   */
  onToggleTemporary?: (() => void) | undefined;
  /**
   * Left out, as onShare may be, its button isn't drawn at all instead of being disabled.
   */
  onFind?: (() => void) | undefined;
  onShare?: (() => void) | undefined;
  left?: ReactNode;
  right?: ReactNode;
}

/** The name of the chat, and what can be done with all of it. */
export const ChatTitle = memo(function ChatTitle({
  title,
  serverConversationId,
  isEmpty,
  hasActions,
  isTemporary,
  onToggleTemporary,
  onFind,
  onShare,
  left,
  right,
}: ChatTitleProps) {
  const { t } = useTranslation();
  const { navigate, chatRoute } = useChatNavigation();
  // This alone doesn't show the input: the chat has to be in the list as well, since the new name
  // is submitted together with its list entry.
  const [isRenaming, setIsRenaming] = useState(false);
  // Passed on for completing as well as cancelling, so either way the heading comes back.
  const end = () => setIsRenaming(false);
  const { handleSubmit } = useConversationRename({ onComplete: end, onCancel: end });
  // The default covers a list that isn't there yet: nothing is found, and the title is drawn
  // without a menu.
  const { conversationListState = [] } = useConversationList();
  // The check for an id comes first because undefined equals undefined: a chat without an id would
  // otherwise match a list entry that has none either, and the menu would act on the wrong chat.
  const chat = conversationListState.find(
    (it) => serverConversationId && it.serverConversationId === serverConversationId,
  );
  return (
    <header className={styles.head}>
      {left}
      {isRenaming && chat ? (
        <InlineRenameInput
          className={styles.rename}
          initialValue={title}
          onSubmit={(name) => void handleSubmit(name, chat)}
          onCancel={end}
        />
      ) : title ? (
        <h1 className={joinClasses(styles.title, redactRecordingClassName)}>{title}</h1>
      ) : (
        <span className={styles.title} />
      )}
      {right}
      {hasActions && (
        <>
          {isTemporary && (
            <TitleButton
              icon={Temporary}
              label={t('chat_controls_temporary_chat')}
              isPressed={isTemporary}
              {...(onToggleTemporary && { onClick: onToggleTemporary })}
            />
          )}
          {onFind && (
            <TitleButton icon={Search} label={t('chat_search_aria_label')} onClick={onFind} />
          )}
          {onShare && <TitleButton icon={ShareOut} label={t('share')} onClick={onShare} />}
          <TitleButton
            icon={History}
            label={t('chat_history')}
            onClick={() => void showHistory()}
          />
          {!isEmpty && (
            <TitleButton
              icon={NewChat}
              label={t('new_chat')}
              onClick={() => void navigate(chatRoute, { state: { reset: true } })}
            />
          )}
          {chat && (
            <ChatMenu
              chat={chat}
              onRename={() => setIsRenaming(true)}
              label={t('more_actions_button')}
            />
          )}
        </>
      )}
    </header>
  );
});

export interface TitleButtonProps {
  icon: Glyph;
  label: string;
  /** For a button that switches something. */
  isPressed?: boolean;
  onClick?: () => void;
}

/**
 * Icon buttons have no text, so the label serves as both tooltip and accessible name. `isPressed`
 * stays undefined for plain buttons, because false would describe a switch that is off. Only a
 * true value changes the variant.
 */
export function TitleButton({ icon, label, isPressed, onClick }: TitleButtonProps) {
  return (
    <Tooltip title={label} placement="bottom">
      <IconButton
        variant={isPressed ? 'opacity' : 'borderless'}
        iconSize={18}
        aria-label={label}
        aria-pressed={isPressed}
        className={styles.titleButton}
        onClick={onClick}
      >
        <UIIcon src={icon} />
      </IconButton>
    </Tooltip>
  );
}

interface ChatMenuProps {
  chat: ConversationMetadata;
  label: string;
  onRename: () => void;
}

/**
 * The menu behind the button with the dots. Rename and pin share the first section; delete stands
 * apart in the second with a destructive tone. Renaming is only reported to the title, which owns
 * the input, while pinning and deleting act on the list entry directly.
 */
function ChatMenu({ chat, label, onRename }: ChatMenuProps) {
  const { t } = useTranslation();
  const canPin = useCanPin();
  const icon = (src: Glyph) => <UIIcon src={src} size="small" />;
  // One item for both directions: a chat with `pinnedTs` is offered unpinning, one without it
  // pinning. It is built in any case but joins the menu only if `canPin` holds.
  const pin: DropdownMenuItem = {
    key: 'pin',
    title: t(chat.pinnedTs ? 'unpin_conversation' : 'pin_conversation'),
    leftAccessory: icon(Pin),
    onClick: () => void togglePin(chat),
  };
  return (
    <DropdownMenu
      anchor={
        <IconButton
          variant="borderless"
          iconSize={18}
          aria-label={label}
          className={styles.titleButton}
        >
          <UIIcon src={More} />
        </IconButton>
      }
      minWidth={180}
      config={{
        sections: [
          [
            { key: 'rename', title: t('rename'), leftAccessory: icon(Edit), onClick: onRename },
            ...(canPin ? [pin] : []),
          ],
          [
            {
              key: 'delete',
              title: t('delete'),
              leftAccessory: icon(Trash),
              tone: 'destructive',
              onClick: () => deleteChat(chat),
            },
          ],
        ],
      }}
    />
  );
}
