/*
 * A button that names the present permission and opens a menu to change it or to remove the
 * person. The component stores nothing: it reports a choice through the callbacks and shows a new
 * permission only once the caller passes it in. Each callback also decides whether its part of the
 * menu exists, so a caller that leaves one out takes that choice away.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import type { AgentSharing } from '#services/agentic-apps/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import {
  grantedPermissions,
  permissionDescriptions,
  permissionLabels,
} from './agent-permissions.ts';

export interface AgentPermissionMenuProps {
  /**
   * Either use or edit. An owner has no such menu, and callers show that label themselves.
   */
  permission: AgentSharing['permission'];
  /** Undefined when the permission can't be changed. */
  onChange?: ((permission: AgentSharing['permission']) => void) | undefined;
  /** Adds a row that takes the agent from this person. */
  onRemove?: () => void;
  /** Whose permission it is. */
  name?: string;
  /**
   * Shown on the button itself, for the time that a change is under way.
   */
  isLoading?: boolean;
}

/** What somebody may do with an agent. */
export function AgentPermissionMenu({
  permission,
  onChange,
  onRemove,
  name,
  isLoading = false,
}: AgentPermissionMenuProps) {
  const { t } = useTranslation();
  // Serves as the button's text and, after the name if there is one, as its spoken label, which
  // tells apart the menus of several people.
  const label = t(permissionLabels[permission]);
  return (
    <Menu.Wrapper<AgentSharing['permission'] | 'remove'>
      onSelection={(choice) => {
        // Removal shares the menu's values with the permissions, so it is sorted out first.
        // Choosing the permission that already holds does nothing: with edit in place, edit is
        // ignored and use is passed on.
        if (choice === 'remove') onRemove?.();
        else if (choice !== permission) onChange?.(choice);
      }}
    >
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Button
            variant="borderless"
            size="small"
            withDropdownIcon
            isLoading={isLoading}
            {...getTriggerProps()}
            aria-label={name ? `${name}: ${label}` : label}
          >
            {label}
          </Button>
          <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={240}>
            {onChange && (
              <Menu.Segment>
                {grantedPermissions.map((granted) => (
                  <Menu.SelectItem
                    key={granted}
                    value={granted}
                    selected={granted === permission}
                    withSubtitle={t(permissionDescriptions[granted])}
                  >
                    {t(permissionLabels[granted])}
                  </Menu.SelectItem>
                ))}
              </Menu.Segment>
            )}
            {onRemove && (
              <Menu.Segment>
                <Menu.ActionItem value="remove">{t('agent_share_remove_member')}</Menu.ActionItem>
              </Menu.Segment>
            )}
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
