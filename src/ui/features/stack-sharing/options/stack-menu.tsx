/*
 * Builds the menu of a stack from hooks that each own one action, and from facts about the stack
 * that decide which rows appear. Pinning, subscribing, copying and leaving act at once, or leave
 * it to their hook; cloning, archiving and deleting first open a question. Those questions stand
 * beside the menu's content rather than in it, and share the hooks' state with the rows. Groups
 * are left out as a whole when none of their rows applies.
 */
import { BellOff as BellOffIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import {
  canEditStack,
  getStackShareId,
  hasGroupMember,
  isReferenceContainerStack,
  isStackArchived,
  isStackOwner,
  isStackPinned,
} from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Archive, Bell, Copy, Link, LogOut, Pin, Trash, Unpin } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import type { MenuContentProps } from '#ui/design/menu/menu-content.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import {
  StackQuestions,
  useCloneStack,
  useDeleteStackConfirmation,
  useLeaveStack,
  useToggleStackArchive,
  useToggleStackSubscription,
} from '#ui/features/stacks/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useCopyStackLink } from '../link/use-copy-stack-link.ts';
import { useToggleStackPin } from '../pin/use-toggle-pin.ts';

/**
 * Tells events where the user acted; copying and subscribing both pass it on.
 */
const surface = 'stacks_dropdown';
/**
 * Wraps the library's icon as a `Glyph`, so that it can take turns with `Bell` in the same row.
 */
const BellOff = createGlyph(BellOffIcon);

export interface StackMenuProps {
  /** Undefined while there is none: the menu is empty then. */
  stack: Stack | undefined;
  /**
   * Handed to the hooks for pinning, archiving and deleting, which have to agree on it.
   */
  useV2Apis: boolean;
  contentProps: MenuContentProps;
}

/** What can be done with a whole stack, and the questions that it asks. */
export function StackMenu({ stack, useV2Apis, contentProps }: StackMenuProps) {
  // The hooks below run at every render, even without a stack, because React needs them in the
  // same order each time. What depends on the stack is decided afterwards.
  const { t } = useTranslation();
  const account = useAccount();
  const copyLink = useCopyStackLink(stack, surface);
  const togglePin = useToggleStackPin(stack, useV2Apis);
  // Unlike its neighbours this hook takes no stack; the row passes it when chosen. Deletion works
  // the same way.
  const toggleSubscription = useToggleStackSubscription();
  const archive = useToggleStackArchive(stack, useV2Apis);
  const clone = useCloneStack(stack);
  // Has no value when there is nothing to leave; the row for leaving depends on this alone, not on
  // `isSaved`.
  const leave = useLeaveStack(stack, account);
  const deletion = useDeleteStackConfirmation(useV2Apis);

  // Either id is enough to show that the cloud knows the stack. Without one the rows for copying,
  // pinning, cloning, archiving and deleting are missing.
  const isSaved = Boolean(stack?.namespace_id ?? getStackShareId(stack));
  const stackName = getStackName(stack);
  const isPinned = isStackPinned(stack);
  // A stack without data of the user's counts as not subscribed, so the row offers to turn
  // notifications on.
  const isSubscribed = stack?.user_data?.is_subscribed ?? false;
  const isArchived = isStackArchived(stack);
  const mayClone = !isReferenceContainerStack(stack);
  // True for someone who has access through a group and not as a direct member. It only switches
  // on the tooltip; the row for leaving is there either way.
  const isInGroup = leave && !leave.isDirectMember && hasGroupMember(stack);

  // Confirms success only: `copyLink` answers false after it has told the user of a failure
  // itself, so a message here would be a second one.
  const copy = async () => {
    if (await copyLink()) showSnackbar({ title: t('copied_link_to_clipboard') });
  };
  // The middle group shows how conditions combine. A saved reference container that the user can't
  // edit has neither cloning nor archiving, so the whole group goes; one that the user can edit
  // keeps just archiving. Without the outer check an empty group would remain.
  return (
    <>
      <Menu.Content {...contentProps} positioningStrategy="fixed" minWidth={220}>
        {isSaved && (
          <Menu.Segment>
            <Row icon={Link} action={copy} label={t('copy_link_to_stack_with_name', { stackName })}>
              {t('copy_link_to_stack')}
            </Row>
            <Row
              icon={isPinned ? Unpin : Pin}
              action={togglePin}
              testId="MenuItemPin"
              label={
                isPinned
                  ? t('unpin_stack_with_name', { stackName })
                  : t('pin_stack_with_name', { stackName })
              }
            >
              {isPinned ? t('unpin_stack') : t('pin_stack')}
            </Row>
            <Row
              icon={isSubscribed ? BellOff : Bell}
              action={() => toggleSubscription(stack, surface)}
              testId="MenuItemSubscribe"
              label={
                isSubscribed
                  ? t('disable_stack_notifications_with_name', { stackName })
                  : t('enable_stack_notifications_with_name', { stackName })
              }
            >
              {isSubscribed ? t('disable_stack_notifications') : t('enable_stack_notifications')}
            </Row>
          </Menu.Segment>
        )}
        {isSaved && (mayClone || canEditStack(stack)) && (
          <Menu.Segment>
            {mayClone && (
              <Row
                icon={Copy}
                action={() => clone.setIsCloneStackModalOpen(true)}
                isDisabled={clone.isCloning || !clone.isCloneStacksEnabled}
                label={t('clone_stack_with_name', { stackName })}
              >
                {t('clone_stack')}
              </Row>
            )}
            {canEditStack(stack) && (
              <Row
                icon={Archive}
                action={() => archive.setIsArchiveModalOpen(true)}
                isDisabled={!archive.isArchiveStacksEnabled}
                label={
                  isArchived
                    ? t('unarchive_stack_with_name', { stackName })
                    : t('archive_stack_with_name', { stackName })
                }
              >
                {isArchived ? t('unarchive_stack') : t('archive_stack')}
              </Row>
            )}
          </Menu.Segment>
        )}
        {leave && (
          <Menu.Segment>
            <Tooltip title={t('leave_group_access')} isDisabled={!isInGroup} placement="right">
              <Row
                icon={LogOut}
                action={leave.onLeaveStack}
                label={t('leave_stack_with_name', { stackName })}
              >
                {t('leave')}
              </Row>
            </Tooltip>
          </Menu.Segment>
        )}
        {isSaved && isStackOwner(stack) && (
          <Menu.Segment>
            <Row
              icon={Trash}
              action={() => stack && deletion.ask(stack)}
              testId="menuItemDelete"
              label={t('delete_stack_with_name', { stackName })}
              isDestructive
            >
              {t('delete_stack')}
            </Row>
          </Menu.Segment>
        )}
      </Menu.Content>
      <StackQuestions isArchived={isArchived} archive={archive} clone={clone} deletion={deletion} />
    </>
  );
}

interface RowProps {
  icon: Glyph;
  /**
   * The result is of no interest to the row, so functions that give a promise fit as well as plain
   * ones.
   */
  action: () => unknown;
  /** Names the stack, for those who don't see where the menu is. */
  label: string;
  testId?: string;
  /**
   * A disabled row stays in view, as for cloning while a clone is being made.
   */
  isDisabled?: boolean;
  isDestructive?: boolean;
  /**
   * The text in view, shorter than `label` because it leaves out the stack's name.
   */
  children: ReactNode;
}

/** Takes the handlers of a tooltip around it, too. */
function Row({
  icon,
  action,
  label,
  testId,
  isDisabled = false,
  isDestructive = false,
  children,
  ...others
}: RowProps) {
  // What a wrapper such as the tooltip passes in comes first, so the row's own action, label and
  // state win over props of the same name.
  return (
    <Menu.ActionItem
      {...others}
      value={action}
      aria-label={label}
      data-testid={testId}
      disabled={isDisabled}
      tone={isDestructive ? 'destructive' : 'neutral'}
      withLeftAccessory={<UIIcon src={icon} size="small" />}
    >
      {children}
    </Menu.ActionItem>
  );
}
