/*
 * Draws one chat of the navigation as a link with a menu, or as a name field while it is being
 * renamed. The handlers passed in decide what the menu offers, and without any of them there is
 * neither a menu nor a pin sign. The address decides whether the row is marked as open. Opening a
 * chat and choosing to delete it are reported to analytics here, while the changes themselves are
 * left to the handlers.
 */
import { useAtomValue } from 'jotai';
import { useRef } from 'react';
import { useLocation } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Edit, More, Pin, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import type { MenuWrapperHandle } from '#ui/design/menu/menu-wrapper.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as navigation from '#ui/shell/navigation/global-navigation.css.ts';
import { SubNavButton } from '#ui/shell/navigation/sub-nav-button.tsx';
import { contentBlurActiveAtom } from '#ui/shell/state/content-blur.ts';
import { chatActionEvent, navigationChatOpenedEvent } from '../chat-events.ts';
import { conversationRoute } from '../entry/chat-route.ts';
import { titleOfChat } from './chat-actions.tsx';
import { InlineRenameInput } from './inline-rename-input.tsx';
import { useConversationRename } from './use-conversation-rename.ts';

/**
 * Returning `unknown` lets plain and async functions both fit; the row never uses the result.
 */
type ChatHandler = (conversation: ConversationMetadata) => unknown;

export interface NavChatSessionRowProps {
  conversation: ConversationMetadata;
  // What is missing isn't in the menu.
  onDeleteConversation?: ChatHandler;
  onPinConversation?: ChatHandler;
  onRenameConversation?: ChatHandler;
  /** The row is a field for the new name. */
  isRenaming?: boolean;
  /**
   * Also runs when the name was left as it was. The parent should then set `isRenaming` back, as
   * the row can't do that itself.
   */
  onRenameComplete?: () => void;
}

/** A chat in the navigation. */
export function NavChatSessionRow({
  conversation,
  onDeleteConversation,
  onPinConversation,
  onRenameConversation,
  isRenaming = false,
  onRenameComplete,
}: NavChatSessionRowProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { pathname, search } = useLocation();
  const isTitleBlurred = useAtomValue(contentBlurActiveAtom);
  const menuRef = useRef<MenuWrapperHandle>(null);
  const { handleSubmit } = useConversationRename({
    onComplete: onRenameComplete,
    onCancel: onRenameComplete,
  });
  const title = titleOfChat(conversation);
  // Hooks must stay above this return, since the same mounted row switches between field and link.
  if (isRenaming) {
    return (
      <li className={navigation.globalNavListItem}>
        <InlineRenameInput
          initialValue={title}
          onSubmit={(name) => void handleSubmit(name, conversation)}
          onCancel={() => onRenameComplete?.()}
        />
      </li>
    );
  }
  const parameters = new URLSearchParams(search);
  // The id of the open chat can stand under either name, and the server's wins: with
  // `?conversationId=a&serverConversationId=b` this is "b". With neither it is null.
  const openId = parameters.get('serverConversationId') ?? parameters.get('conversationId');
  // Functions are truthy, so one handler is enough. This guards both the right click and the menu,
  // which therefore exist together.
  const hasMenu = Boolean(onDeleteConversation ?? onPinConversation ?? onRenameConversation);
  // Having a timestamp is what counts as pinned; its value isn't looked at here.
  const isPinned = conversation.pinnedTs !== undefined;

  // The event goes out before the deletion starts, so it counts choices and not successes.
  // Awaiting inside `try` catches a rejected promise as well as a direct throw; without it the
  // failure would escape, because `choose` drops the promise.
  const remove = async () => {
    reportQepEvent(chatActionEvent('delete_previous_session'));
    try {
      await onDeleteConversation?.(conversation);
    } catch (error) {
      reportNonFatalError(ensureErrorObject(error), t('something_went_wrong'), {
        feature: 'global_nav',
        operation: 'delete_conversation',
      });
    }
  };
  // Under `/stacks/` the row isn't marked as open even if the address names this chat. The
  // override settles this by the id in the query, which the path alone wouldn't tell.
  return (
    <SubNavButton
      navTab="chat-session"
      title={title}
      isTitleBlurred={isTitleBlurred}
      to={conversationRoute(conversation)}
      isActiveOverride={
        conversation.serverConversationId === openId && !pathname.startsWith('/stacks/')
      }
      onClick={() => reportQepEvent(navigationChatOpenedEvent(conversation))}
      {...(hasMenu && {
        // A right click on the row opens the same menu as its button. The browser's own menu has
        // to be held back, or both would show.
        onContextMenu: (event) => {
          event.preventDefault();
          menuRef.current?.openMenu();
        },
      })}
      rightSide={
        hasMenu && (
          <>
            {isPinned && (
              <span role="img" aria-label={t('pinned')} className={navigation.rowSign}>
                <UIIcon src={Pin} width={14} height={14} />
              </span>
            )}
            <span className={navigation.rowMenu}>
              <Menu.Wrapper ref={menuRef}>
                {({ getTriggerProps, getContentProps, closeMenu }) => {
                  // Closes the menu before the choice runs. Renaming replaces the whole row, menu
                  // included, with a field that takes the focus and submits when it loses it, so a
                  // menu that closed later could end the renaming by moving the focus.
                  const choose = (run: () => unknown) => () => {
                    closeMenu({ immediate: true });
                    void run();
                  };
                  // Rename and pin share a segment, which is left out if both handlers are
                  // missing, so no empty one appears; delete has its own below. A right click
                  // inside the open menu is held back, too, so that the browser's menu doesn't
                  // cover it.
                  return (
                    <>
                      <Tooltip title={t('more')} ariaDescription="">
                        <IconButton
                          variant="borderless"
                          size="small"
                          aria-label={t('more_actions_for', { name: title })}
                          data-testid="global-nav-chat-item-menu-button"
                          {...getTriggerProps()}
                        >
                          <UIIcon src={More} size="small" />
                        </IconButton>
                      </Tooltip>
                      <Menu.Content
                        {...getContentProps({ onContextMenu: (event) => event.preventDefault() })}
                        placement="bottom-start"
                        minWidth={160}
                      >
                        {(onRenameConversation ?? onPinConversation) && (
                          <Menu.Segment>
                            {onRenameConversation && (
                              <Menu.ActionItem
                                withLeftAccessory={<UIIcon src={Edit} size="small" />}
                                onClick={choose(() => onRenameConversation(conversation))}
                              >
                                {t('rename')}
                              </Menu.ActionItem>
                            )}
                            {onPinConversation && (
                              <Menu.ActionItem
                                withLeftAccessory={<UIIcon src={Pin} size="small" />}
                                onClick={choose(() => onPinConversation(conversation))}
                              >
                                {t(isPinned ? 'unpin_conversation' : 'pin_conversation')}
                              </Menu.ActionItem>
                            )}
                          </Menu.Segment>
                        )}
                        {onDeleteConversation && (
                          <Menu.Segment>
                            <Menu.ActionItem
                              tone="destructive"
                              withLeftAccessory={<UIIcon src={Trash} size="small" />}
                              onClick={choose(remove)}
                            >
                              {t('delete')}
                            </Menu.ActionItem>
                          </Menu.Segment>
                        )}
                      </Menu.Content>
                    </>
                  );
                }}
              </Menu.Wrapper>
            </span>
          </>
        )
      }
    />
  );
}
