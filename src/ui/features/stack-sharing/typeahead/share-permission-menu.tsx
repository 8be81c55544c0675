/*
 * Renders a button with the current permission as its label and a menu to change it. Permissions
 * and the revoke row share one selection handler, which tells them apart by value and calls the
 * matching callback. The component stores nothing, so the label changes only when the parent
 * passes a new sharePermission.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button, type ButtonProps } from '#ui/design/button/button.tsx';
import { Edit, Eye, LogOut } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { permissionLabel, type SharePermission } from '#ui/features/stacks/entry.ts';

/**
 * Has an entry for each permission that the menu offers; a further one in the list below needs its
 * icon here.
 */
const icons = { write: Edit, read: Eye } as const;

/**
 * The two segments depend on separate props: isLocalUserMenu hides the permissions, and a missing
 * onRevoke hides the last row. With isLocalUserMenu set and no onRevoke the menu would open empty.
 */
export interface SharePermissionMenuProps {
  /**
   * A value other than write or read still labels the button, but leaves both rows unselected.
   */
  sharePermission: SharePermission;
  onSelectSharePermissions: (permission: SharePermission) => void;
  /** Adds a row that takes the stack from this member. */
  onRevoke?: (() => void) | undefined;
  /** The menu is about the user themselves: they can leave, and change nothing else. */
  isLocalUserMenu?: boolean;
  /** The look of the button that opens the menu. */
  buttonProps?: ButtonProps & { 'data-testid'?: string };
}

/** What somebody may do with a stack. */
export function SharePermissionMenu({
  sharePermission,
  onSelectSharePermissions,
  onRevoke,
  isLocalUserMenu = false,
  buttonProps,
}: SharePermissionMenuProps) {
  const { t } = useTranslation();
  // The type argument adds revoke to the permissions, so once that value is handled, choice is
  // narrowed to a SharePermission. On the button, buttonProps are spread last and win over the
  // defaults and the trigger's props: an onClick or ref passed there would replace the one from
  // getTriggerProps instead of joining it.
  return (
    <Menu.Wrapper<SharePermission | 'revoke'>
      onSelection={(choice) =>
        choice === 'revoke' ? onRevoke?.() : onSelectSharePermissions(choice)
      }
    >
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Button
            variant="borderless"
            size="small"
            withDropdownIcon
            {...getTriggerProps()}
            {...buttonProps}
          >
            {permissionLabel(sharePermission)}
          </Button>
          <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={180}>
            {!isLocalUserMenu && (
              <Menu.Segment>
                {(['write', 'read'] as const).map((permission) => (
                  <Menu.SelectItem
                    key={permission}
                    value={permission}
                    data-testid={`${permission}-menuPermissions`}
                    selected={permission === sharePermission}
                    withLeftAccessory={<UIIcon src={icons[permission]} size="small" />}
                  >
                    {permissionLabel(permission)}
                  </Menu.SelectItem>
                ))}
              </Menu.Segment>
            )}
            {onRevoke && (
              <Menu.Segment>
                <Menu.ActionItem
                  value="revoke"
                  data-testid="revoke"
                  withLeftAccessory={<UIIcon src={LogOut} size="small" />}
                >
                  {isLocalUserMenu ? t('leave') : t('remove')}
                </Menu.ActionItem>
              </Menu.Segment>
            )}
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
